using Orvo.Engine.Ui;

namespace Orvo.Game.Garage.Views;

/// <summary>
/// Keeps the car out of a place of the screen even while nothing stands there. So the car need not move when a panel comes, goes, or grows with what
/// the player chooses.
/// </summary>
public sealed class ClearPlace : Component
{
    /// <summary>All of a screen's right side, for panels of this width.</summary>
    public static Rect AtTheRight(float width)
    {
        var place = Kit.Area(width, name: "Right side").Pin(Place.TopRight).With(static place => place.AnchorMin = Place.BottomRight);
        place.Object.Add<ClearPlace>();
        return place;
    }
}

/// <summary>Finds the space that a screen's panels leave free, and shows the car in it.</summary>
public sealed class FreeSpace : Component
{
    /// <summary>Panels that are smaller than this, in units of the screen, may cover the picture.</summary>
    private const float SmallThing = 130;

    /// <summary>If panels leave less than this share of the window, they hide the car anyway, and it stays where it is.</summary>
    private const float Least = 0.34f;
    private const float Margin = 12;

    /// <summary>How much less a free place is worth, the farther it is from the middle of the window.</summary>
    private const float FarAside = 2;
    private const int FramesBetween = 6;

    private readonly List<Area> panels = [];
    private PictureFrame wanted = new(new Vector2(0.5f), Vector2.One);
    private PictureFrame? shown;
    /// <summary>The number of the frame in which the panels are measured next.</summary>
    private long nextMeasure;

    /// <summary>The panels are searched for below these.</summary>
    public Component[] Screens { get; set; } = [];

    /// <summary>A rectangle of the window in pixels, from its bottom left.</summary>
    internal readonly record struct Area(Vector2 Low, Vector2 High)
    {
        public Vector2 Size => High - Low;
    }

    /// <summary>The rectangle without a panel in which a shot of this shape has the most room.</summary>
    internal static Area Find(Vector2 window, List<Area> panels, float shot = PictureFrame.Wide)
    {
        panels.Sort(static (a, b) => a.Low.Y.CompareTo(b.Low.Y));
        var (best, most) = (new Area(Vector2.Zero, window), 0f);
        // The best rectangle's sides lie at the sides of panels or of the window.
        for (var a = -1; a < panels.Count; a++)
            for (var b = -1; b < panels.Count; b++)
            {
                var (left, right) = (a < 0 ? 0 : panels[a].High.X, b < 0 ? window.X : panels[b].Low.X);
                if (right <= left) continue;
                var floor = 0f;
                foreach (var panel in panels)
                {
                    if (panel.High.X <= left || panel.Low.X >= right) continue;
                    Try(left, right, floor, panel.Low.Y);
                    floor = Math.Max(floor, panel.High.Y);
                }
                Try(left, right, floor, window.Y);
            }
        return best;

        void Try(float left, float right, float low, float high)
        {
            // Rather a little smaller than far from the middle.
            var aside = (new Vector2(left + right, low + high) / 2 / window - new Vector2(0.5f)).Length();
            var room = Math.Min((right - left) / shot, high - low) * (1 - FarAside * aside);
            if (room <= most) return;
            (best, most) = (new Area(new Vector2(left, low), new Vector2(right, high)), room);
        }
    }

    // New panels have their places after the first frame.
    protected override void OnWake() => UiController.OnScreenSwitchedEvent.Add(this, () => nextMeasure = Clock.Frame + 2);

    protected override void OnLateFrame()
    {
        if (Camera.Main?.Object.Get<CameraBrain>() is not { } brain) return;
        if (Clock.Frame >= nextMeasure)
        {
            nextMeasure = Clock.Frame + FramesBetween;
            Measure();
        }
        // The car glides to a new place. Only the first one it takes at once.
        var share = shown is null ? 1 : Math.Min(1, 6 * Math.Min(Clock.RealFrameTime, Clock.LongestFrame));
        var from = shown ?? wanted;
        shown = new PictureFrame(Vector2.Lerp(from.Middle, wanted.Middle, share), Vector2.Lerp(from.Size, wanted.Size, share),
            Maths.Lerp(from.ShotAspect, wanted.ShotAspect, share));
        brain.Frame = shown;
    }

    private void Measure()
    {
        panels.Clear();
        var window = new Vector2(Screen.Width, Screen.Height);
        foreach (var screen in Screens) Collect(screen.Transform, new Area(Vector2.Zero, window));
        var shot = CamGarage.Instance?.ShotAspect ?? PictureFrame.Wide;
        var free = Find(window, panels, shot);
        if (free.Size.Y < window.Y * Least || free.Size.X / shot < window.Y * Least) return;
        wanted = new PictureFrame((free.Low + free.High) / 2 / window, free.Size / window, shot);
    }

    /// <param name="shown">
    /// The part of the window in which things can be seen. A list's next pages are cut off, as is everything beyond the window.
    /// </param>
    private void Collect(Transform at, Area shown)
    {
        if (!at.Object.Active || at.Object.Get<Group>() is { CatchesTouches: false }) return;
        if (at.Object.Get<Mask>() is not null && at.Object.Get<Rect>() is { } window) shown = Common(shown, PlaceOf(window));
        if (at.Object.Get<Rect>() is { } panel && (at.Object.Get<ClearPlace>() is not null || at.Object.Get<Image>() is { CatchesTouches: true }))
        {
            var (_, _, width, height) = panel.Local;
            if (Math.Max(width, height) < SmallThing) return;
            var area = Common(shown, PlaceOf(panel));
            if (area.Size.X <= 0 || area.Size.Y <= 0) return;
            var margin = new Vector2(Margin * at.Scale.X);
            panels.Add(new Area(area.Low - margin, area.High + margin));
            return;
        }
        for (var i = 0; i < at.ChildCount; i++) Collect(at.Children[i], shown);
    }

    private static Area PlaceOf(Rect rect)
    {
        var (left, low, width, height) = rect.Local;
        var (at, scale) = (rect.Transform, rect.Transform.Scale.X);
        var from = at.PointToWorld(new Vector3(left, low, 0));
        return new Area(new Vector2(from.X, from.Y), new Vector2(from.X + width * scale, from.Y + height * scale));
    }

    private static Area Common(Area a, Area b) => new(Vector2.Max(a.Low, b.Low), Vector2.Min(a.High, b.High));
}
