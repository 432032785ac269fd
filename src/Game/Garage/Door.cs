using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>Cards that lead to other screens. There is no card for a screen that nobody has built yet.</summary>
public static class Door
{
    private const float Width = 148, Height = 128;

    /// <summary>Both by the number of the screen behind the door.</summary>
    private static readonly Dictionary<int, (Func<bool> Waits, Component Owner)> Lights = [], Invitations = [];

    static Door() => Loop.Restarted += static () =>
    {
        Lights.Clear();
        Invitations.Clear();
    };

    /// <param name="isLow">The card is low: its name stands beside the sign instead of below it.</param>
    public static Component? To(int screen, string sign, string name, bool isLow = false) => ScreenParts.Of(screen).Count == 0 ? null
        : Card(() => UiController.instance?.SwitchScreen(screen), sign, GarageScreen.All[screen].Title, name, isLow)
            .And<Component, DoorLight>(light => light.Screen = screen);

    /// <param name="title">The key of the card's name.</param>
    public static Component Card(Action open, string sign, string title, string name, bool isLow = false)
    {
        var words = Text(size: Theme.Small, color: Theme.Muted, align: isLow ? Align.Start : Align.Middle).Says(title).Wrapped();
        var card = CardButton(open, name, gap: isLow ? 10 : 6, padding: isLow ? new Edges(14, 0, 4, 0) : new Edges(3, 10)).Size(Width, isLow ? Theme.Touch : Height)
            .Holds(Sign(sign, Theme.Title - (isLow ? 16 : 6)), isLow ? words.Grow() : words);
        var flow = card.Object.Get<Flow>()!;
        if (isLow) (flow.Kind, flow.Across) = (FlowKind.Row, Align.Middle);
        else flow.Along = Align.Middle;
        var back = card.Object.Get<Image>()!;
        (back.Color, back.Edge, back.Border) = (Theme.Panel, Theme.GlassEdge, 1.5f);
        return card;
    }

    /// <summary>Tells at the corner of a button that something waits behind it.</summary>
    public static Image Spot() => Shape(Theme.Good, 12, "Light").Size(24, 24).With(static spot => (spot.Border, spot.Edge) = (3, Theme.Ink));

    /// <summary>Lights the door to a screen for as long as there is something to take behind it.</summary>
    public static void Light(int screen, Func<bool> waits, Component owner) => Lights.Add(screen, waits, owner);

    /// <summary>Lets the door to a screen pulse now and then, for as long as there is something to invite the player to.</summary>
    public static void Invite(int screen, Func<bool> invites, Component owner) => Invitations.Add(screen, invites, owner);

    private static void Add(this Dictionary<int, (Func<bool> Waits, Component Owner)> signs, int screen, Func<bool> waits, Component owner)
    {
        signs[screen] = (waits, owner);
        owner.Destroyed.Register(() =>
        {
            if (signs.TryGetValue(screen, out var sign) && sign.Owner == owner) signs.Remove(screen);
        });
    }

    private static bool Says(this Dictionary<int, (Func<bool> Waits, Component Owner)> signs, int screen) =>
        signs.TryGetValue(screen, out var sign) && sign.Waits();

    private sealed class DoorLight : Component
    {
        private const float SecondsPerStep = 0.5f;
        private const int StepsBetweenStirs = 7;

        private Component spot = null!;

        public int Screen { get; set; }

        protected override void OnWake() => this.Holds(spot = Spot().Pin(Place.TopRight, 6, 6).Hidden());

        protected override void OnEnabled() => StartRoutine(Watch());

        private IEnumerator Watch()
        {
            for (var step = 1; ; step++)
            {
                spot.Object.Active = Lights.Says(Screen);
                if (step % StepsBetweenStirs == 0 && Invitations.Says(Screen)) this.Pulse(1.08f);
                yield return Wait.RealSeconds(SecondsPerStep);
            }
        }
    }
}
