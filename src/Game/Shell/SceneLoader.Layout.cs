using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell;

public partial class SceneLoader
{
    private const float Margin = StartQuestion.Margin;

    /// <summary>From the start menu's upper edge down to the game's name.</summary>
    private const float WordmarkTop = 40;

    /// <summary>The order of the loading picture: above the waiting sign that the garage shows while it opens and asks the server.</summary>
    private const int OverOverlays = 101;

    /// <summary>The board's part of the screen, and how far a text may reach on it.</summary>
    private const float BoardWidth = 0.5f, BoardText = 0.42f;

    private Progress loadingSlider = null!;
    private Label loadingStatusText = null!;
    private Label tipsText = null!;

    /// <summary>Ends the start of a player who may not play, with <see cref="BanReason"/> and <see cref="BanExpires"/>.</summary>
    public Component BanUI { get; private set; } = null!;
    public Label BanReason { get; private set; } = null!;
    public Label BanExpires { get; private set; } = null!;

    /// <summary>Ends the start of a game that is too old for its server.</summary>
    public Component VersionPanel { get; private set; } = null!;

    /// <summary>Tells that the game could not start, and lets the player leave it; or that a scene could not open, and leads him back to the garage.</summary>
    private Component failPanel = null!;
    private Label? failReason;
    private Label fullDisk = null!;

    /// <summary>Over the start menu's picture: the game's name, what is going on, the version, and panels that end the start.</summary>
    public static SceneLoader MakeStartMenu()
    {
        var made = New<SceneLoader>("StartMenu").Fill();
        made.firstStart = true;
        return made.Holds(
            // The shade ends below the car.
            Shade(0.3f),
            Wordmark().Pin(Place.TopLeft, Margin, -WordmarkTop),
            made.loadingSlider = Progress(0, name: "loadingSlider").Width(720).Pin(Place.BottomLeft, Margin, 152),
            made.loadingStatusText = Text(size: Theme.Normal, name: "loadingStatusText").Says(GarageOpens).Pin(Place.BottomLeft, Margin, 92),
            Text($"Orvo {App.Version}", Theme.Small, Theme.Text.WithAlpha(0.7f), name: "versionText").Pin(Place.BottomRight, -Margin, 64),
            made.BanUI = Blocking("banUI", Icon.Lock, "bannedTitle",
                made.bannedPlayer = Text(align: Align.Middle, name: "bannedPlayer").Wrapped(),
                made.BanReason = Text(align: Align.Middle, name: "banReason").Wrapped(),
                made.BanExpires = Text(color: Theme.Muted, align: Align.Middle, name: "banExpires")),
            made.VersionPanel = Blocking("versionPanel", Icon.Refresh, "newVersionTitle", Text(align: Align.Middle).Wrapped().Says("versionCheck")),
            made.elsewherePanel = Pausing("elsewherePanel", Icon.Person, "elsewhereTitle",
                MainButton("", () => made.PlayHere(), "playHere").Says("playHere"),
                Text(align: Align.Middle).Wrapped().Says("elsewhere"),
                Area(0, 8),
                Button("", () => made.OpenAnotherGarage(), "anotherGarage").Says("anotherGarage")),
            made.anewPanel = Pausing("anewPanel", Icon.Refresh, "anewTitle",
                MainButton("", () => made.anewPanel.Object.Active = false, "beginAnew").Says("continue"),
                Text(align: Align.Middle).Wrapped().Says("anewText")),
            made.retryPanel = Pausing("retryPanel", Icon.Warning, "noConnectionTitle",
                MainButton("", () => made.TryAgain(), "tryAgain").Says("tryAgain"),
                Text(align: Align.Middle).Wrapped().Says("noConnection"),
                made.retryReason = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle, name: "retryReason").Wrapped()),
            made.troublePanel = Pausing("troublePanel", Icon.Warning, "serverTroubleTitle",
                MainButton("", () => made.TryAgain(), "tryAgain").Says("tryAgain"),
                made.trouble = Text(align: Align.Middle, name: "trouble").Wrapped()),
            made.trustPanel = Pausing("trustPanel", Icon.Shield, "serverChangedTitle",
                // The server's owner may have put the old certificate back by now.
                MainButton("", () => made.TryAgain(), "tryAgain").Says("tryAgain"),
                made.trustedServer = Text(align: Align.Middle, name: "trustedServer").Wrapped(),
                Area(0, 8),
                Button("", () => made.TrustServer(), "trustServer").Says("trustServer")),
            made.eula = made.Welcome(),
            made.gdpr = made.Consent(),
            made.login = SocialLogin.Make(),
            (made.firstName = new FirstName()).Question,
            made.failPanel = Blocking("failPanel", Icon.Warning, "startFailedTitle",
                made.fullDisk = Text(align: Align.Middle, name: "fullDisk").Wrapped().Says("diskFull"),
                made.failReason = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle, name: "failReason").Wrapped()));
    }

    /// <summary>A panel with a way on. The game can be left there, too.</summary>
    private static Component Pausing(string name, string sign, string title, Button wayOn, params ReadOnlySpan<Component?> texts) =>
        WithWayOut(name, sign, title, Row(20).Holds(Button("", App.Quit, "leaveGame").Says("leaveGame").Height(Theme.MainTouch).Share(), wayOn.Share()), texts);

    /// <summary>A panel on which the player can only leave the game.</summary>
    private static Component Blocking(string name, string sign, string title, params ReadOnlySpan<Component?> texts) =>
        WithWayOut(name, sign, title, MainButton("", App.Quit, "leaveGame").Says("leaveGame"), texts);

    private static Component WithWayOut(string name, string sign, string title, Component wayOut, params ReadOnlySpan<Component?> texts) =>
        Area(name: name).On(Theme.Ink.WithAlpha(0.72f), catches: true).Fill().Holds(
            Column(24, (72, 56), Align.Middle).OnPanel().Width(860).Pin(Place.Middle).Holds(
                Sign(sign, 96, Theme.Accent),
                Title(align: Align.Middle).Says(title))
                .Holds(texts)
                .Holds(Area(0, 8), wayOut)).Hidden();

    /// <summary>A picture of the place, a tip, and how far the next scene is.</summary>
    /// <param name="hasBoard">The place's name stands on a board, see <see cref="AlternativeLoadingTester"/>.</param>
    public static SceneLoader MakeLoadingScreen(bool hasBoard)
    {
        var made = New<SceneLoader>("Loading").Fill();
        return made.On(Theme.Ink, catches: true).Holds(
            Picture(Assets.LoadIfAny<Sprite>("PlacePictures/" + GameRun.SceneToLoad), name: "picture")
                .With(static picture => picture.Covers = true).Fill(),
            hasBoard ? PlaceBoard(GameRun.SceneToLoad) : Shade(),
            Column(40, (Margin, Margin), Align.End).Fill().With(column => column.RectOf().AnchorMax = new Vector2(hasBoard ? BoardText : 1, 1)).Holds(
                Row(24, across: Align.Start).Holds(
                    Sign(Icon.Info, Theme.Title, Theme.Accent),
                    made.tipsText = Text(Tip(), Theme.Caption, name: "tipsText").Wrapped().Grow()),
                made.loadingSlider = Progress(0, name: "loadingSlider")),
            TutorialOpener.Make(),
            made.failPanel = WithWayOut("failPanel", Icon.Warning, "sceneFailedTitle",
                MainButton("", static () => Open(OrvoSettings.Instance.GarageSceneName), "backToGarage").Says("backToGarage")));
    }

    /// <summary>Keeps a picture of the start menu's road in front of the garage, because the road itself ends with its scene. The bar moves on.</summary>
    private IEnumerator LowerCurtain()
    {
        // The picture can only be read at the end of its frame, before the window takes it.
        yield return Wait.EndOfFrame;
        Transform.Root.Object.Survive();
        Transform.Root.Object.Get<Canvas>()!.Order = OverOverlays;
        this.Holds(Area(name: "curtain").On(Theme.Ink, catches: true).Fill().Holds(
            Picture(new Sprite(Renderer.Capture()), name: "picture").With(static picture => picture.Covers = true).Fill()));
        loadingSlider.Transform.ToLast();
    }

    /// <summary>A slanting board over the left part of the picture, with the name of the place.</summary>
    private static Component PlaceBoard(string? scene)
    {
        const float StripeWidth = 0.008f;
        var name = scene == OrvoSettings.Instance.GarageSceneName ? "screenGarage" : scene;
        return Area(name: "board").Fill().Holds(
            Board(Theme.Accent, Theme.AccentDark, BoardWidth + StripeWidth),
            Board(Theme.Raised, Theme.Ink, BoardWidth),
            // Long names take two lines.
            Column(0, (Margin, Margin)).Fill().With(static column => column.RectOf().AnchorMax = new Vector2(BoardText, 1)).Holds(
                LocalizationService.Instance.HasKey(name ?? "") ? Title(size: Theme.Big, name: "place").Says(name!).Wrapped() : null));

        static Image Board(Color top, Color bottom, float right) => Shape(top, name: "side").Fill().With(side =>
        {
            (side.Bottom, side.Lean) = (bottom, Theme.Lean);
            // The board's left side slants too, so it lies outside the picture.
            (side.Rect.AnchorMin, side.Rect.AnchorMax) = (new Vector2(-0.15f, 0), new Vector2(right, 1));
        });
    }

    private static Image Shade(float height = 0.62f) => Shape(Theme.Ink.WithAlpha(0), name: "shade").Fill().With(shade =>
    {
        shade.Bottom = Theme.Ink.WithAlpha(0.92f);
        shade.Rect.AnchorMax = new Vector2(1, height);
    });

    /// <summary>The name of the game behind the three stripes that everything fast in it wears.</summary>
    private static Component Wordmark()
    {
        const float NameLeft = 186;
        var stripes = Row(-8, name: "stripes").Pin(Place.Left).Holds([.. Enumerable.Range(0, 3).Select(static i =>
            Shape(Color.Lerp(Theme.AccentDark, Theme.Accent, i / 2f), 3, "stripe").Size(50 + i * 8, 150).With(static stripe => stripe.Lean = Theme.Lean))]);
        var name = Title("ORVO", 210, name: "name").Pin(Place.Left, NameLeft).With(static name => name.Spacing = 0.02f);
        return Area(900, 220, "Wordmark").Holds(stripes, name).And<Rect, AnimateTitle>(title => (title.First, title.Second) = (stripes.RectOf(), name.Rect));
    }
}
