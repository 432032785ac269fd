/*
 * Draws the needle instruments of certain car models. Build looks up the model's design, lets it
 * make the discs, scales, numerals and needles, puts them on a new face and leaves that face
 * hidden in the dashboard. The needles receive the dashboard and the value to follow. The scale,
 * numerals and needle of one dial repeat the same centre, start angle and sweep, so these must be
 * changed together or the needle points at the wrong number.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards;

/// <summary>Dials with needles, for cars whose <see cref="Cluster"/> only adds to them.</summary>
public static class AnalogFaces
{
    /// <summary>
    /// The entries spread evenly over the sweep, so their number has to suit the scale: seven
    /// speeds leave six gaps of 40, which makes the 240 given to the needle, and nine revolution
    /// marks leave eight gaps of 1000 for 8000.
    /// </summary>
    private static readonly string[] Speeds = ["0", "40", "80", "120", "160", "200", "240"], Revs = ["0", "1", "2", "3", "4", "5", "6", "7", "8"];

    /// <summary>
    /// The names must match exactly, including upper and lower case. The functions run anew for
    /// each dashboard, so no two share a component.
    /// </summary>
    private static readonly Dictionary<string, Func<DashboardAnalog, Component[]>> Designs = new()
    {
        ["HalvrenPim"] = Pim,
        ["TokariPokko"] = Pokko,
        ["BrannockRampart"] = Rampart,
    };

    /// <summary>Puts the dials of a model below an object, if it has any.</summary>
    public static void Build(string model, SceneObject holder, DashboardAnalog dashboard)
    {
        // For a model without a design nothing is created, and the dashboard's face stays as it
        // was.
        if (!Designs.TryGetValue(model, out var design)) return;
        var face = Face(holder);
        face.Holds(design(dashboard));
        dashboard.face = face.Object;
        // Hidden only after it is filled and recorded; whoever wants to see the dials has to
        // activate the face through the dashboard.
        dashboard.face.Active = false;
    }

    // One big cheerful dial in the middle, and the small ones lean on it.
    private static Component[] Pim(DashboardAnalog dashboard)
    {
        var (cream, ink, red) = (Color.Hex("#F6EFD9"), Color.Hex("#23262B"), Color.Hex("#E8452C"));
        // The order is the drawing order: the big disc comes after the small dials and covers
        // their inner edges. It reaches from -200 to 200, the left one from -450 to -150, so 50
        // units overlap. With a start of -135 and a sweep of 270, a speed of 120 out of 240 puts
        // the needle at 0, the middle of the scale.
        return
        [
            Screen(Color.Hex("#15171B"), 30),
            Disc(300, cream, -300, -20), Ticks(280, -135, 270, ink, static scale => (scale.Long, scale.Short, scale.RedFrom) = (8, 2, 0.8f), -300, -20),
            Numerals(196, -135, 270, ink, 34, Revs, -300, -20), Word("RPM x1000", 19, -300, -84, ink),
            AnalogNeedle(dashboard, DashboardAnalog.Rpm, 8000, 270, 118, red, -300, -20, -135),
            Disc(300, cream, 300, -20), Word("HEAT", 26, 300, -70, ink),
            Ticks(280, -90, 180, ink, static scale => (scale.Long, scale.Short, scale.RedFrom) = (4, 2, 0.74f), 300, -20),
            Numerals(190, -90, 180, ink, 42, ["C", "H"], 300, -20),
            AnalogNeedle(dashboard, DashboardAnalog.Temperature, 1, 180, 112, red, 300, -20, -90),
            Disc(400, cream, 0, 0), Ticks(376, -135, 270, ink, static scale => (scale.Long, scale.Short, scale.Length) = (6, 4, 26), 0, 0),
            Numerals(262, -135, 270, ink, 46, Speeds), Word("km/h", 28, 0, -92, ink),
            AnalogNeedle(dashboard, DashboardAnalog.Speed, 240, 270, 162, red, 0, 0, -135, 11, 62),
        ];
    }

    // A plain half-moon, as in a van that has to be cheap.
    private static Component[] Pokko(DashboardAnalog dashboard)
    {
        var white = Color.Hex("#EAF3EE");
        // This scale ends at 180 in steps of 30, so it brings its own numerals instead of Speeds.
        // Its centre lies at -140, below the middle, which leaves room for the wide arc from -72
        // to 72. The left dial, marked E and F, shows the nitro.
        return
        [
            Screen(Color.Hex("#1D2422"), 24),
            Ticks(620, -72, 144, white, static scale => (scale.Long, scale.Short, scale.Length) = (6, 4, 34), 0, -140),
            Numerals(482, -72, 144, white, 56, ["0", "30", "60", "90", "120", "150", "180"], 0, -140), Word("km/h", 30, 0, -8, white.WithAlpha(0.6f)),
            AnalogNeedle(dashboard, DashboardAnalog.Speed, 180, 144, 282, Color.Hex("#FF8A3C"), 0, -140, -72, 12, 86),
            Ticks(190, -60, 120, white, static scale => (scale.Long, scale.Short, scale.RedFrom) = (2, 3, 0.8f), 410, -110),
            Numerals(116, -60, 120, white, 30, ["C", "H"], 410, -110),
            AnalogNeedle(dashboard, DashboardAnalog.Temperature, 1, 120, 78, Color.Hex("#FF8A3C"), 410, -110, -60, 8, 40),
            Ticks(190, -60, 120, white, static scale => (scale.Long, scale.Short) = (2, 3), -410, -110),
            Numerals(116, -60, 120, white, 30, ["E", "F"], -410, -110), Word("NITRO", 20, -410, -156, white.WithAlpha(0.6f)),
            AnalogNeedle(dashboard, DashboardAnalog.Nos, 1, 120, 78, Color.Hex("#5FD7A8"), -410, -110, -60, 8, 40),
        ];
    }

    // Two deep dials in a wooden board, chrome round them.
    private static Component[] Rampart(DashboardAnalog dashboard)
    {
        var (ivory, amber) = (Color.Hex("#F2E3C2"), Color.Hex("#FF7A2A"));
        // Dial goes by the sign of x. At -285 it draws six long steps, as Speeds needs, and a red
        // start of 2, beyond the full scale of 1, so no red appears; at 285 it draws eight, with
        // red from 0.74, about 5900 of 8000. Each chrome disc is larger than the dark one after
        // it, which leaves a rim of (382 - 358) / 2 = 12.
        return
        [
            Screen(Color.Hex("#5A3218"), 18, Color.Hex("#3A1E0D")),
            .. Dial(-285), Numerals(232, -135, 270, ivory, 44, Speeds, -285), Word("KM/H", 24, -285, -112, amber),
            AnalogNeedle(dashboard, DashboardAnalog.Speed, 240, 270, 142, amber, -285, 0, -135, 8, 52),
            .. Dial(285), Numerals(232, -135, 270, ivory, 44, Revs, 285), Word("x1000", 24, 285, -112, amber),
            AnalogNeedle(dashboard, DashboardAnalog.Rpm, 8000, 270, 142, amber, 285, 0, -135, 8, 52),
            Disc(150, Color.Hex("#D5D9DE"), 0, 92), Disc(138, Color.Hex("#0E0F11"), 0, 92),
            Ticks(128, -60, 120, ivory, static scale => (scale.Long, scale.Short, scale.Length, scale.RedFrom) = (2, 2, 14, 0.8f), 0, 92),
            Word("TEMP", 20, 0, 62, amber),
            AnalogNeedle(dashboard, DashboardAnalog.Temperature, 1, 120, 54, amber, 0, 92, -60, 6, 24),
        ];

        // The left dial is for the speed; the right one, for revolutions, has a red end.
        Component[] Dial(float x) =>
        [
            Disc(382, Color.Hex("#E4E7EA"), x, 0, Color.Hex("#7E858E")), Disc(358, Color.Hex("#0E0F11"), x, 0),
            Ticks(340, -135, 270, ivory, scale => (scale.Long, scale.Short, scale.Length, scale.RedFrom) = (x < 0 ? 6 : 8, 4, 24, x < 0 ? 2 : 0.74f), x),
        ];
    }

    /// <summary>
    /// A corner radius of half the size makes the square a circle. The position is that of its
    /// centre, counted from the middle of the face.
    /// </summary>
    private static Image Disc(float size, Color color, float x, float y, Color? bottom = null) =>
        Shape(color, size / 2, "disc").Size(size, size).Pin(Place.Middle, x, y).With(disc => disc.Bottom = bottom);
}
