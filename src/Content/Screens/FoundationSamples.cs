/*
 * Builds sample screens from the game's overlays, dialogs, small widgets and animations, each in a
 * method marked with Sample that returns the component to show. Calls that need a started object
 * are put off with Once, which runs its action in OnStart; Overlays and Dialog wrap this for
 * messages and confirmations. Some samples first write to state shared with the game, such as the
 * balances and the notification stack of PlayfabController or the current career. The waypoint
 * sample adds a Follower to each marker, which updates it every frame.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.AppShell;
using Orvo.Game.Backend;
using Orvo.Game.Foundation;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Content.Screens;

/// <summary>Messages, dialogs and small widgets with sample data.</summary>
internal static class FoundationSamples
{
    [Sample("Foundation.Message")]
    private static Component Message() => Overlays(static overlays => overlays.ShowPopUpMessage("The room is full. Try another one, or wait for a place.", 1000));

    [Sample("Foundation.Loading")]
    private static Component Loading() => Overlays(static overlays => overlays.ShowLoadingBar(true, null, showCancelButton: true));

    [Sample("Foundation.Note")]
    private static Component Note() => Overlays(static overlays =>
    {
        // The notification goes onto the shared stack first, since the call below takes what it
        // shows from there.
        PlayfabController.notificationsStack.Push(new Notification(LocalizationService.Instance.GetTextByKey("goToTaskTip"), null));
        overlays.ShowNotificationsFromStack();
    });

    /// <summary>Silver is short, so only what can be paid is offered.</summary>
    [Sample("Foundation.Buy")]
    private static Component Buy()
    {
        (PlayfabController.userSilverPoints, PlayfabController.userGoldPoints, PlayfabController.userCasePoints) = (3000, 100, 900);
        // The price of 125 000 is above every balance set here, while 640 fits into the 900 and 60
        // into the 100.
        return Dialog("buyCarResponse", [new Price(Currency.SL, 125_000), new Price(Currency.CP, 640), new Price(Currency.GL, 60)]);
    }

    [Sample("Foundation.Sell")]
    private static Component Sell() => Dialog("repairAllResponse", [new Price(Currency.SL, 12_500)], sell: true);

    [Sample("Foundation.Password")]
    private static Component Password() => Dialog("passwordInput", null, sell: true, input: true);

    /// <summary>
    /// Does without Dialog, because StartTimer has to be called on the controller before its
    /// routine starts. The text goes to StartTimer, together with the 5, and not to Confrimator.
    /// </summary>
    [Sample("Foundation.Countdown")]
    private static Component Countdown() => ConfirmationController.Make().And<ConfirmationController, Once>(once => once.Does = thing =>
    {
        var dialog = thing.Get<ConfirmationController>()!;
        dialog.StartTimer(LocalizationService.Instance.GetTextByKey("graphicsTimer"), 5);
        once.StartRoutine(dialog.Confrimator(null, null, sell: true, needBack: false));
    });

    [Sample("Foundation.Counters")]
    private static Component Counters()
    {
        var rolling = RollingCounter.Make(98);
        var small = RollingCounter.Make(1234, Theme.Title, CellAlignment.Right, 5);
        var sprites = Text(size: Theme.Big, name: "sprites");
        // Gives the label its digit sprites before the formatter writes 2026 into it.
        sprites.Icons = SpriteTextFormatter.Digits;
        new SpriteTextFormatter(sprites).Update(2026);
        var roulette = Title("", Theme.Big, name: "roulette").Object.Add<RouletteText>();
        return Column(40, 60, Align.Middle, Align.Middle).OnPanel().Pin(Place.Middle).Holds(
            rolling,
            small,
            sprites,
            roulette.And<RouletteText, Once>(once => once.Does = thing =>
            {
                // Puts a first value in place, so that the next call has something to change from.
                // The result of that call is discarded, so nothing here waits for it to finish.
                roulette.SetValueForced("1 250");
                _ = roulette.SetValue("1 300");
            }),
            MainButton("Roll", () =>
            {
                // 98 and 102 differ in their number of digits, so each press makes the counter
                // gain or lose one.
                rolling.SetValue(rolling.Value == 98 ? 102 : 98);
                // Takes off 345 at each press: 1234, 889, 544, 199, and the fourth press gives
                // -146.
                small.SetValue(small.Value - 345);
                _ = roulette.SetValue(roulette.Value == "1 300" ? "1 250" : "1 300");
            }));
    }

    [Sample("Foundation.Choosers")]
    private static Component Choosers() => Column(28, 56, across: Align.Start).OnPanel().Pin(Place.Middle).Holds(
        SwitchToggleColored.Make("km/h", "mph", true),
        CustomToogle.Make("Off", "On"),
        Row().Holds(SelectiveDropdown.Make(["All maps", "Desert", "Detroit"]), SelectiveDropdown.Make(["All maps", "Desert", "Detroit"]).With(chosen => chosen.SetValue(2, false))),
        SliderChooser.Make("Low", "Middle", "High", "Best").With(chooser => chooser.SetValue(2)),
        MinMaxSlider.Make(1, 7, 2, 5),
        ColorCloner.Make(Theme.Accent));

    [Sample("Foundation.News")]
    private static Component News() => UpdateLogController.Make(
    [
        new UpdateLogNews("updateLogTitle0", "updateLogText0"),
        new UpdateLogNews("updateLogTitle1", "updateLogText1"),
        new UpdateLogNews("updateLogTitle2", "updateLogText2"),
    ]).And<UpdateLogController, Once>(once => once.Does = static thing => thing.Get<UpdateLogController>()!.ShowUpdateLog());

    [Sample("Foundation.Console")]
    private static Component Console() => Text(size: Theme.Small, name: "Console").Wrapped().Fill(40, 40, 40, 40).With(static text =>
    {
        text.Upright = Align.Start;
        var console = text.Object.Add<UIConsole>();
        text.Object.Add<Once>(once => once.Does = _ =>
        {
            // Called before the two lines are logged, so that they arrive while the console is on
            // show.
            console.ShowOrCloseConsole();
            Log.Info("Connected to the room service in 84 ms.");
            Log.Info("12 cars are ready.");
        });
    });

    [Sample("Foundation.Rewards")]
    private static Component Rewards()
    {
        var stage = Area(name: "Rewards").Fill();
        // Small areas with nothing drawn in them, which mark places to the left, in the middle and
        // to the right. The animations below are handed the middle and right ones.
        var (left, middle, right) = (Spot(-700), Spot(0), Spot(700));
        // As wide as the animation's own full bar, so that the fill inside it is measured on the
        // same scale.
        var track = Shape(Theme.Ink, 6, "track").Size(AnimationBonusFinish.FullBar, 28).Pin(Place.Bottom, 0, 160);
        var fill = Shape(Theme.Info, 6, "fill").Size(620, 28).Pin(Place.Left);
        var progress = Text("", Theme.Caption, align: Align.Middle, name: "experience").Pin(Place.Bottom, 0, 100);
        var silver = Title("0", Theme.Title, Theme.Silver, name: "silver").Pin(Place.Right, -180, 120);
        var bonus = AnimationBonusFinish.Make(middle);
        var result = AnimationResultFinish.Make();
        stage.Holds(left, middle, right, track.Holds(fill), progress, silver, bonus, result);
        // Both are placed after the stage has taken them in, so that the offsets count from the
        // stage.
        bonus.Transform.LocalPosition = new Vector3(-700, 0, 0);
        result.Transform.LocalPosition = new Vector3(-700, 120, 0);
        return stage.And<Rect, Once>(once => once.Does = _ =>
        {
            // Set before either animation starts, so that code which asks for the current career
            // meets the sample numbers.
            Current<ICareer>.It = new SampleCareer();
            bonus.StartAnimationBonus(stage.Transform, "+150 XP  First place", Theme.Info, right, 150, fill.Rect, progress);
            result.StartAnimationResultFinish(stage.Transform, "+9 000 <sprite=4>", Theme.Silver, right, middle, 9000, silver);
        });

        static Rect Spot(float x) => Area(10, 10, "spot").Pin(Place.Middle, x);
    }

    [Sample("Foundation.Decorations")]
    private static Component Decorations()
    {
        // The negative margins let the glow reach 20 beyond its holder of 160 on each side, which
        // makes it 200 across.
        var glow = Shape(Theme.Accent, 60, "glow").Fill(-20, -20, -20, -20).With(light => light.Soft = 30);
        var streak = Shape(Color.White.WithAlpha(0.35f), name: "streak").Size(90, 200).Pin(Place.Left).With(light => (light.Lean, light.Soft) = (Theme.Lean, 20));
        // The mask cuts the streak off at the panel's edge. The streak is 200 high and the panel
        // 160, so its slanted ends can stay out of sight.
        var panel = Area(name: "panel").Size(420, 160).On(Theme.Premium, Theme.CardRadius).And<Rect, Mask>();
        var gift = Sign("\uE7BA", 96, Theme.Gold, "gift").Size(140, 140);
        var wave = Shape(Theme.Info, 80, "wave").Size(160, 160);
        // The first three animations are only handed the widgets they work on, while the wave is
        // started by a call to Play, which Once puts off until its object starts.
        return Row(100, 80, Align.Middle).OnPanel().Pin(Place.Middle).Holds(
            Area(name: "light").Size(160, 160).Holds(glow, Sign("\uE735", 90, Theme.Ink).Pin(Place.Middle)).And<Rect, LightAnimationAsset>(asset => asset.Animation.Light = glow),
            panel.Holds(streak).And<Rect, RunningLightAnimationAsset>(asset => (asset.Animation.Light, asset.Animation.Panel) = (streak, panel)),
            gift.And<Label, ShakeAnimationAsset>(asset => (asset.Animation.Graphics, asset.Animation.ShakeCount) = (gift.Rect, 6)),
            wave.And<Image, SkillWaveAnimation>().And<Image, Once>(once => once.Does = static thing => thing.Get<SkillWaveAnimation>()!.Play(isOneTime: false)));
    }

    [Sample("Start.Banned")]
    private static Component Banned() => SceneLoader.MakeStartMenu().With(static menu =>
    {
        // Switches the menu's own behaviour off, so that it does not go on from the state set up
        // here.
        menu.Enabled = false;
        var texts = LocalizationService.Instance;
        menu.BanReason.Text = $"{texts.GetTextByKey("banReason")} {texts.GetTextByKey("banUnknownReason")}";
        menu.BanExpires.Text = $"{texts.GetTextByKey("banExpires")} 31.12.2026 18:00";
        menu.BanUI.Hidden(false);
    });

    [Sample("Start.NewVersion")]
    private static Component NewVersion() => SceneLoader.MakeStartMenu().With(static menu =>
    {
        menu.Enabled = false;
        menu.VersionPanel.Hidden(false);
    });

    [Sample("Start.Loading")]
    private static Component SceneChange()
    {
        // Cleared first, so that the loading screen finds no scene left over from an earlier
        // change.
        PlayfabController.sceneToLoad = null;
        return SceneLoader.MakeLoadingScreen();
    }

    /// <summary>Every kind of detail, in all rarities.</summary>
    [Sample("Foundation.Cards")]
    private static Component Cards()
    {
        var database = OrvoDatabase.Instance;
        // Nine kinds in four rarities make 36 cards, and nine columns give each rarity a row: card
        // 20 has kind 2 and rarity 2.
        return Grid(9, 180, 240, 20).Pin(Place.Middle).Holds([.. Enumerable.Range(0, 36).Select(i => Card(i % 9, i / 9))]);

        // The layers go from back to front: background, shadow, item, mark. The mark is put where
        // the kind modulo 4 equals the rarity, so on kinds 0, 4 and 8 in the first row and on 1
        // and 5 in the second; the other cards pass null in its place.
        Component Card(int kind, int rarity) => Picture(Find(database.cardsBgSprite[rarity]), name: "Card").Holds(
            Picture(Find(database.cardsItemsShadowSprite[kind])).Fill(18, 44, 2, 28),
            Picture(Find(database.cardsItemsSprite[kind])).Fill(10, 34, 10, 38),
            kind % 4 == rarity ? Picture(Find(database.cardsInstalledSprite[rarity]), 44, 44).Pin(Place.TopRight, 4, 4) : null);

        Sprite? Find(string name) => database.GetSpriteByNameAndType(name, OrvoDatabase.SpriteType.Cards);
    }

    /// <summary>A street with something to find ahead, at the side and behind.</summary>
    [Sample("Foundation.Waypoints")]
    private static Component Waypoints()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 3, 0);
        var overlay = Area(name: "Waypoints").Fill();
        Follow(WaypointType.Crown, new Vector3(-4, 1, 22), 0);
        Follow(WaypointType.Coin, new Vector3(9, 1, 14), 0);
        Follow(WaypointType.Bomb, new Vector3(60, 1, 5), 0);
        Follow(WaypointType.Hunt, new Vector3(-2, 1, -30), 0);
        // The one target that moves: at 40 degrees a second it goes round the camera in nine
        // seconds. A speed of 0 leaves the others where they are.
        Follow(WaypointType.Custom, new Vector3(0, 1, 26), 40);
        return overlay;

        void Follow(WaypointType type, Vector3 target, float speed)
        {
            var waypoint = UIWaypoint.Make();
            overlay.Holds(waypoint);
            // The properties are set while the component is being added, so that OnStart finds
            // them filled.
            waypoint.Object.Add<Follower>(follower => (follower.Waypoint, follower.Type, follower.Target, follower.DegreesASecond) = (waypoint, type, target, speed));
        }
    }

    /// <summary>
    /// Puts the call off until the manager's object starts. The action gets the manager as its
    /// argument, so the samples can pass static lambdas that capture nothing.
    /// </summary>
    private static Component Overlays(Action<AnimationManager> show) =>
        AnimationManager.Make().And<AnimationManager, Once>(once => once.Does = thing => show(thing.Get<AnimationManager>()!));

    /// <summary>
    /// Runs Confrimator as a routine of the Once that sits on the dialog's object. The key is
    /// turned into text only when that object starts, not when the sample is made. A dialog without
    /// prices passes null.
    /// </summary>
    private static Component Dialog(string key, Price[]? prices, bool sell = false, bool input = false) =>
        ConfirmationController.Make().And<ConfirmationController, Once>(once => once.Does = thing => once.StartRoutine(
            thing.Get<ConfirmationController>()!.Confrimator(prices, null, sell, LocalizationService.Instance.GetTextByKey(key), input, needBack: false)));

    /// <summary>Does something as soon as its object is on show.</summary>
    private sealed class Once : Component
    {
        /// <summary>
        /// Has to be set before OnStart, which calls it without a check; each sample does so in the
        /// callback that adds the component.
        /// </summary>
        public Action<SceneObject> Does { get; set; } = null!;
        protected override void OnStart() => Does(Object);
    }

    /// <summary>Leads a marker to a target that goes round the camera.</summary>
    private sealed class Follower : Component
    {
        public UIWaypoint Waypoint { get; set; } = null!;
        public WaypointType Type { get; set; }
        public Vector3 Target { get; set; }
        public float DegreesASecond { get; set; }

        protected override void OnStart()
        {
            Waypoint.Init(Type, outline: true, customText: Type == WaypointType.Custom ? "Rally" : null);
            Waypoint.SetEnabled(true);
        }

        protected override void OnFrame()
        {
            // Worked out from the clock and the unchanged Target, not added up frame by frame, so
            // rounding errors do not build up. The turn is about the vertical axis through the
            // origin, above which the camera stands, so height and distance stay the same: at 40
            // degrees a second, 2.25 seconds make a quarter turn.
            var turn = Maths.AxisAngle(Vector3.UnitY, (float)Clock.Time * DegreesASecond);
            Waypoint.UpdateWaypoint(Vector3.Transform(Target, turn));
        }
    }

    private sealed class SampleCareer : ICareer
    {
        /// <summary>
        /// The two pairs of numbers below agree: 390 of 1000 and 8390 of 9000 both leave 610 to the
        /// next level.
        /// </summary>
        public int Level => 12;
        public int Experience { get; private set; } = 390;
        public int ExperienceOfLevel => 1000;
        public long TotalExperience { get; private set; } = 8390;
        public long TotalOfNextLevel => 9000;

        /// <summary>
        /// Drops the fraction and adds the same whole number to both counts, which keeps them in
        /// step: 150 makes them 540 and 8540. The level stays at 12 whatever is added.
        /// </summary>
        public void AccrualOfBonuses(float value)
        {
            Experience += (int)value;
            TotalExperience += (int)value;
        }
    }
}
