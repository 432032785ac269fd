/*
 * Shapes inland landmarks such as a petrol station, a water tower and a grandstand. Stand picks
 * the method by the landmark's kind, gives it an empty Clay, and then turns, scales and places
 * what it built. So the methods work in local metres, with the ground at y = 0 and the front
 * towards positive z. The returned box is what stops cars; for Station and Grandstand, which
 * return null, Stand takes the boxes from StationParts and GrandstandParts, and these must be kept
 * in step with the shapes.
 */
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    /// <summary>
    /// Gantry has a darker Steel of its own, which hides this one there.
    /// </summary>
    private const string Steel = "#8E969C", Dark = "#343A41", Cream = "#EADFC8";

    /// <summary>The shop, both rows of pumps and the post of the sign.</summary>
    private static readonly (Vector3, Vector3)[] StationParts =
    [
        (new Vector3(0, 0, -7), new Vector3(15, 4, 7)), (new Vector3(-5, 0, 4), new Vector3(0.8f, 4, 3)), (new Vector3(5, 0, 4), new Vector3(0.8f, 4, 3)),
        (new Vector3(11, 0, 9), new Vector3(0.6f, 4, 0.6f)),
    ];

    /// <summary>The steps with all who sit on them, back to the posts of the roof, and as high as who stands on the lowest step.</summary>
    private static readonly (Vector3, Vector3)[] GrandstandParts = [(new Vector3(0, 0, -2.6f), new Vector3(24, 2.4f, 6.2f))];

    /// <summary>A petrol station: pumps under a roof, a shop, and a sign that is visible for miles.</summary>
    /// <returns>Null: its parts stop cars. The landmarks below return the size of the one box that does, if they have one.</returns>
    private static Vector3? Station(Clay clay, string text)
    {
        clay.Box(Cream, new Vector3(0, 5.2f, 4), new Vector3(16, 0.7f, 9)).Box("#D8472F", new Vector3(0, 5.2f, 4), new Vector3(16.2f, 0.3f, 9.2f));
        // Both pump rows, at x = -5 and 5, and the sign's post at x = 11 are repeated in
        // StationParts: move them in both places, or cars will hit thin air.
        foreach (var x in (ReadOnlySpan<float>)[-5, 5])
        {
            clay.Post(Cream, new Vector3(x, 0, 4), 0.25f, 5, 8).Box("#B8B2A6", new Vector3(x, 0.1f, 4), new Vector3(1.6f, 0.2f, 5));
            foreach (var z in (ReadOnlySpan<float>)[2.8f, 5.2f]) clay.Box("#D8472F", new Vector3(x, 0.95f, z), new Vector3(0.7f, 1.5f, 0.5f))
                .Box("#F3EFE4", new Vector3(x, 1.4f, z), new Vector3(0.74f, 0.4f, 0.54f));
        }
        // A wall as bright as the roof would glare white where the low sun shines on it.
        clay.Box("#A08C70", new Vector3(0, 2, -7), new Vector3(15, 4, 7)).Box("#D8472F", new Vector3(0, 4.1f, -7), new Vector3(15.6f, 0.5f, 7.6f));
        // The light strip sticks out 7 cm below the roof, and the shop's window 5 cm in front of
        // its wall; flush faces would flicker.
        clay.Of("Lamps").Box("#FFF3DC", new Vector3(0, 4.82f, 4), new Vector3(9, 0.08f, 1.2f))
            .Box("#FFE2B0", new Vector3(0, 1.9f, -3.48f), new Vector3(11, 2, 0.06f));
        // Without this the window bars would be made of lamp material too.
        clay.Of("Plain");
        for (var i = -2; i <= 2; i++) clay.Box(Dark, new Vector3(i * 2.75f, 1.9f, -3.44f), new Vector3(0.16f, 2.1f, 0.08f));
        clay.Post(Steel, new Vector3(11, 0, 9), 0.3f, 13, 8).Box(Dark, new Vector3(11, 14, 9), new Vector3(8.4f, 2.5f, 0.5f));
        // The board is half a metre thick, so its texts lie 2 cm off either face, the second
        // turned round to be read from behind.
        clay.Of("Signs").Add(Signs.Board(text, 8, 2.1f), Matrix4x4.CreateTranslation(11, 14, 9.27f), "#FFFFFF")
            .Add(Signs.Board(text, 8, 2.1f), Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(11, 14, 8.73f), "#FFFFFF")
            .Add(Signs.Board("DINER", 5.6f, 1.4f), Matrix4x4.CreateTranslation(0, 5, -3.1f), "#FFFFFF");
        return null;
    }

    /// <summary>
    /// Has text on the front only. The posts start half a metre below ground, so that no gap shows
    /// on a slope, and the solid box spans just the posts, while the panel above reaches farther
    /// out on both sides.
    /// </summary>
    private static Vector3? Billboard(Clay clay, string text)
    {
        foreach (var x in (ReadOnlySpan<float>)[-3, 3]) clay.Post("#6F5B49", new Vector3(x, -0.5f, -0.2f), 0.22f, 5.5f, 6);
        clay.Box("#55483C", new Vector3(0, 5, -0.1f), new Vector3(10.4f, 3, 0.2f));
        clay.Of("Signs").Add(Signs.Board(text, 10, 2.6f), Matrix4x4.CreateTranslation(0, 5, 0.04f), "#FFFFFF");
        return new Vector3(7, 4, 0.6f);
    }

    /// <summary>
    /// The legs lean inwards, from 3.6 m off the middle at the foot to 2.4 m under the tank. One
    /// box covers all four, so cars can't drive between them.
    /// </summary>
    private static Vector3? WaterTower(Clay clay, string text)
    {
        foreach (var x in (ReadOnlySpan<float>)[-1, 1])
            foreach (var z in (ReadOnlySpan<float>)[-1, 1])
                clay.Bar(Steel, new Vector3(x * 3.6f, -0.5f, z * 3.6f), new Vector3(x * 2.4f, 15, z * 2.4f), 0.22f, 6);
        // The braces shrink with the lean of the legs: 6.6, 5.9 and 5.2 m at heights of 4, 8 and
        // 12 m.
        for (var i = 0; i < 3; i++) clay.Box(Steel, new Vector3(0, 4 + i * 4, 0), new Vector3(6.6f - i * 0.7f, 0.16f, 0.16f))
            .Box(Steel, new Vector3(0, 4 + i * 4, 0), new Vector3(0.16f, 0.16f, 6.6f - i * 0.7f));
        clay.Post("#D9CDB6", new Vector3(0, 15, 0), 4.2f, 6, 16).Post("#B4432B", new Vector3(0, 17.3f, 0), 4.26f, 1.2f, 16)
            .Post("#A39883", new Vector3(0, 21, 0), 4.5f, 2, 16, 0.3f).Post(Steel, Vector3.Zero, 0.4f, 15, 6);
        // The flat text stands 10 cm in front of the round tank's foremost point, with its lower
        // edge on top of the red band.
        clay.Of("Signs").Add(Signs.Board(text, 7, 1.8f), Matrix4x4.CreateTranslation(0, 19.4f, 4.3f), "#FFFFFF");
        return new Vector3(7, 8, 7);
    }

    private static Vector3? WindPump(Clay clay)
    {
        foreach (var x in (ReadOnlySpan<float>)[-1, 1])
            foreach (var z in (ReadOnlySpan<float>)[-1, 1])
                clay.Bar("#7A6A5A", new Vector3(x * 1.3f, -0.4f, z * 1.3f), new Vector3(x * 0.2f, 10, z * 0.2f), 0.08f, 4);
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            // At puts the origin on the hub and turns it by 30 degrees a blade, so each blade is
            // drawn as if it pointed straight up. The last 25 twists it about its own length.
            clay.At(new Vector3(0, 10.3f, 0.9f), 0, 0, i * 30).Box("#B9BDBD", new Vector3(0, 1.1f, 0), new Vector3(0.46f, 1.5f, 0.05f), 25);
        }
        // Goes back to the unturned origin; otherwise the tail would hang from the last blade.
        clay.At(Vector3.Zero).Bar("#7A6A5A", new Vector3(0, 10.3f, 0.9f), new Vector3(0, 10.3f, -2), 0.06f, 4)
            .Box("#B4432B", new Vector3(0, 10.4f, -2.5f), new Vector3(0.05f, 1.1f, 1.4f));
        return new Vector3(2.4f, 8, 2.4f);
    }

    /// <summary>Rows of seats full of people.</summary>
    private static Vector3? Grandstand(Clay clay)
    {
        string[] shirts = ["#D8472F", "#F2B01E", "#2F7FB8", "#F3EFE4", "#3E9A6B", "#FF7A1A", "#7A4FB0", "#23272D"];
        string[] skins = ["#E3B08A", "#C68A62", "#8B5A3C", "#F0C8A6"];
        string[] hairs = ["#2A211B", "#4A3222", "#8A6238", "#23272D", "#C9A05A", "#D8472F"];
        string[] trousers = ["#2B3A4E", "#3A3F46", "#7A6A52", "#24303A"];
        // A fixed seed gives every grandstand the same crowd. The draws depend on each other's
        // order, so a new one changes everybody after it.
        var random = new Random(9);
        for (var row = 0; row < 6; row++)
        {
            // Each step is a solid block from the ground up: the centre rises by half of what the
            // height gains, so the tops lie at 0.6, 1.3 and so on to 4.1 m.
            clay.Box("#9AA0A4", new Vector3(0, 0.3f + row * 0.35f, -row * 0.95f), new Vector3(24, 0.6f + row * 0.7f, 0.95f));
            for (var seat = 0; seat < 36; seat++)
            {
                // About one seat in five stays empty.
                if (random.Next(5) == 0) continue;
                var at = new Vector3(-11.6f + seat * 0.66f, 0.62f + row * 0.7f, -row * 0.95f);
                Spectator(at, random.Next(4) == 0, shirts[random.Next(shirts.Length)], skins[random.Next(skins.Length)], hairs[random.Next(hairs.Length)]);
            }
        }
        clay.Box("#FF7A1A", new Vector3(0, 7.2f, -2.6f), new Vector3(25, 0.2f, 7.4f), 0, -5);
        foreach (var x in (ReadOnlySpan<float>)[-12, -4, 4, 12]) clay.Post(Dark, new Vector3(x, 0, -5.6f), 0.13f, 7.4f, 5);
        return null;

        // Legs that hang over the step or stand on it, shoulders broader than hips, arms that wave now and then, and a head with its hair or cap.
        void Spectator(Vector3 at, bool stands, string shirt, string skin, string hair)
        {
            // The hip is the base for body, head and arms: 0.78 m above the step for those who
            // stand, 0.1 m for those who sit. The body leans up to 6 degrees to either side.
            var (hip, lean, legs) = (at + new Vector3(0, stands ? 0.78f : 0.1f, 0), random.NextSingle() * 12 - 6, trousers[random.Next(trousers.Length)]);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // Half a metre forward is just past the step's front edge, 0.475 m from its
                // middle, so the lower leg can hang down in front of it.
                var knee = at + new Vector3(side * 0.12f, 0.12f, 0.5f);
                if (stands) clay.Twig(legs, hip + new Vector3(side * 0.08f, 0.06f, 0), at + new Vector3(side * 0.13f, 0, 0), 0.1f, 0.06f);
                else clay.Twig(legs, hip + new Vector3(side * 0.08f, 0, 0), knee, 0.1f, 0.08f).Twig(legs, knee, knee + new Vector3(0, -0.56f, 0.05f), 0.08f, 0.055f);
            }
            clay.Add(Shapes.Cylinder(0.13f, 0.2f, 0.54f, 5), Maths.Pose(hip + new Vector3(0, 0.26f, 0), Maths.FromAngles(0, 0, lean), new Vector3(1.1f, 1, 0.7f)), shirt, stays: true);
            // The head follows the leaning body: at 6 degrees it shifts by about 5 cm.
            var head = hip + new Vector3(-lean * 0.008f, 0.68f, 0.02f);
            clay.Ball(skin, head, new Vector3(0.105f, 0.14f, 0.115f), 5).Ball(hair, head + new Vector3(0, 0.055f, -0.025f), new Vector3(0.12f, 0.105f, 0.125f), 4);
            var waves = random.Next(4) == 0;
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var shoulder = hip + new Vector3(side * 0.21f, 0.47f, 0);
                // Waving arms are bare and end above the head, each at its own distance; the
                // others end beside the hip, farther forward when seated, as if on the thighs.
                clay.Twig(waves ? skin : shirt, shoulder, hip + (waves ? new Vector3(side * (0.22f + random.NextSingle() * 0.14f), 0.98f, 0.06f)
                    : new Vector3(side * 0.2f, 0.1f, stands ? 0.06f : 0.26f)), 0.06f, 0.04f);
            }
        }
    }

    private static Vector3? Mast(Clay clay)
    {
        // Ten pieces of 5 m make 50 m, each 10 cm narrower than the one below, from 1.3 down to
        // 0.4 m.
        for (var i = 0; i < 10; i++)
            clay.Box(i % 2 == 0 ? "#D2382E" : "#F1EEE6", new Vector3(0, 2.5f + i * 5, 0), new Vector3(1.3f - i * 0.1f, 5, 1.3f - i * 0.1f));
        // Only the ball is of lamp material: Stand adds no map lamp for a mast, so it doesn't
        // light its surroundings that way.
        clay.Of("Lamps").Ball("#FF5040", new Vector3(0, 50.4f, 0), new Vector3(0.5f), 6);
        // Cars meet only the foot, so the box ends at 12 m.
        return new Vector3(1.6f, 12, 1.6f);
    }
}
