/*
 * Builds one component tree for each sample out of the game's widgets and fixed data. The sample
 * methods don't call each other: each creates its parts as locals, lets the button and start
 * lambdas capture them, and returns the root. Work such as a roulette spin, the first tab choice
 * or a looped animation is handed to a Once component instead of being run while the tree is
 * built. The nested classes supply a tab, a per-frame driver for waypoints, and a career with
 * made-up figures. The rewards sample also sets the static Current<ICareer>.It, which stays set
 * after it.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Animates;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>Counters, choosers, markers, decorations and animated steps, with sample data.</summary>
internal static class WidgetSamples
{
    [Sample("Foundation.Counters")]
    private static Component Counters()
    {
        var rolling = RollingCounter.Make(98);
        var small = RollingCounter.Make(1234, Theme.Title, CellAlignment.Right, 5);
        var sprites = Text(size: Theme.Big, name: "sprites");
        // The label gets its digit icons first; the formatter then writes 2026 into that same
        // label. The formatter isn't kept, because this number doesn't change.
        sprites.Icons = SpriteTextFormatter.Digits;
        new SpriteTextFormatter(sprites).Update(2026);
        // Add returns the new component, so this variable is the RouletteText and not the title.
        // The title's text is empty until Once gives it a value.
        var roulette = Title("", Theme.Big, name: "roulette").Object.Add<RouletteText>();
        return Column(40, 60, Align.Middle, Align.Middle).OnPanel().Pin(Place.Middle).Holds(
            rolling,
            small,
            sprites,
            roulette.And<RouletteText, Once>(once => once.Does = thing =>
            {
                // The forced value gives the roulette its starting text, so that the next call has
                // something to turn from: "1 250" to "1 300" changes two characters.
                roulette.SetValueForced("1 250");
                roulette.SetValue("1 300").ByItself();
            }),
            MainButton("Roll", () =>
            {
                // The presses alternate between 98 and 102, so the counter gains and loses a digit
                // in turn. A value other than 98 leads back to 98.
                rolling.SetValue(rolling.Value == 98 ? 102 : 98);
                // Starting at 1234, the presses ask for 889, 544, 199 and then -146: there is no
                // lower limit here.
                small.SetValue(small.Value - 345);
                // The values are compared as text, so the space counts. If one of these strings is
                // changed, its copies here and in Once must change too.
                roulette.SetValue(roulette.Value == "1 300" ? "1 250" : "1 300").ByItself();
            }));
    }

    /// <summary>
    /// The two dropdowns have equal options; only the second is preset, with notify off so that the
    /// preset isn't reported as a choice. The range slider starts at 2 and 5 within 1 to 7, which
    /// leaves both handles room in either direction.
    /// </summary>
    [Sample("Foundation.Choosers")]
    private static Component Choosers() => Column(28, 56, across: Align.Start).OnPanel().Pin(Place.Middle).Holds(
        SwitchToggleColored.Make("km/h", "mph", value: true),
        CustomToogle.Make("Off", "On"),
        Row().Holds(SelectiveDropdown.Make(["All maps", "Desert", "Detroit"]), SelectiveDropdown.Make(["All maps", "Desert", "Detroit"])
            .With(chosen => chosen.SetValue(2, notify: false))),
        SliderChooser.Make("Low", "Middle", "High", "Best").With(chooser => chooser.SetValue(2)),
        MinMaxSlider.Make(min: 1, max: 7, low: 2, high: 5),
        ColorCloner.Make(Theme.Accent));

    /// <summary>The driving controls as the player may arrange them, and the three looks of a button.</summary>
    [Sample("Foundation.Layout")]
    private static Component Layout()
    {
        // The pedals are 200 wide and pinned 300 apart, which leaves 100 between them. Each nitro
        // button gets its progress and its look separately: 60 doesn't lead to SecondState by
        // itself, the pair is chosen here.
        return Area(name: "Layout").Fill().Holds(
            Text("", Theme.Caption, align: Align.Middle).Says("layoutHint").Pin(Place.Top, 0, -80),
            Pedal("Gas", ButtonCustomizator.ButtonType.Gas, ButtonCustomizator.CustomizeType.Position, -180),
            Pedal("Brake", ButtonCustomizator.ButtonType.Brake, ButtonCustomizator.CustomizeType.Size, -480),
            Row(40).Pin(Place.BottomLeft, 120, 160).Holds(Nitro(100, static look => look.FirstState()), Nitro(60, static look => look.SecondState()),
                Nitro(15, static look => look.ThirdState())));

        // The edge colour tells the kinds apart: Accent for Position, Info for any other. A more
        // negative x puts the pedal further to the left, as it counts from the right corner.
        static Component Pedal(string name, ButtonCustomizator.ButtonType type, ButtonCustomizator.CustomizeType kind, float x) =>
            Shape(Theme.Panel, 24, name).Size(200, 260).Pin(Place.BottomRight, x, 120).With(pedal =>
            {
                (pedal.Border, pedal.Edge, pedal.CatchesTouches) = (4, kind == ButtonCustomizator.CustomizeType.Position ? Theme.Accent : Theme.Info, true);
                // The editor is given the pedal's own transform, so the bars and the name, being
                // its children, go along with what it changes.
                pedal.Object.Add<ButtonCustomizator>(editor => (editor.Type, editor.Customizes, editor.ObjectToCustomize) = (type, kind, pedal.Transform));
            }).Holds(
                Column(10).Pin(Place.Middle).Holds([.. Enumerable.Range(0, 4).Select(static _ => Shape(Theme.Line, 6).Size(130, 22))]),
                Text(name, Theme.Small, Theme.Muted).Pin(Place.Bottom, 0, 16));

        // The look is passed as an action because it is applied later, by Once, when the
        // ButtonChanger has all its references.
        static Component Nitro(int progress, Action<ButtonChanger> show)
        {
            var (ring, bottle, percent) = (Shape(Theme.Info, 70, "progress").Fill(), Picture(null, name: "look").Size(64, 64),
                Text("", Theme.Small, name: "percent"));
            (ring.Way, ring.Amount) = (FillWay.Radial, 0);
            // A radius of 70 is half the side of 140 and makes a circle. The ring has the same
            // radius, and the inner shape, inset by 10 on each side, is 120 wide and so needs 60.
            // Change these numbers together.
            var button = CardButton(name: "Nitro", padding: 0).Size(140, 140).With(static card => card.Object.Get<Image>()!.Radius = 70);
            // ToArray loads the three sprites once, here. The bare query would load them again
            // whenever it is enumerated.
            var sprites = new[] { "Coin", "Crown", "Bomb" }.Select(static name => Assets.Load<Sprite>("Markers/" + name)).ToArray();
            button.Object.Add<ButtonChanger>(look => (look.TargetImage, look.Sprites, look.ProgressImage, look.ProgressText, look.Button,
                look.Progress) = (bottle, sprites, ring, percent, button, progress));
            // The inner disc comes after the ring and is 10 smaller on each side, so that a rim of
            // the ring remains to show the progress.
            return button.Holds(ring, Shape(Theme.Raised, 60).Fill(10, 10, 10, 10), bottle.Pin(Place.Middle, 0, 10), percent.Pin(Place.Bottom, 0, 18))
                .And<Button, Once>(once => once.Does = thing => show(thing.Get<ButtonChanger>()!));
        }
    }

    /// <summary>A page with its title, tabs, a grid over the picture, and what to press on which device.</summary>
    [Sample("Foundation.Page")]
    private static Component Page()
    {
        var title = Title(name: "title").Says("collectionStreet");
        // Each i gives one upright and one level line, at a third and at two thirds. The anchors
        // are shares of the picture: for i = 1 the upright line runs from about 0.3325 to 0.3341
        // of the width. The level lines take a larger share, 0.003 against 0.0016, because the
        // picture is wider than tall and the lines should look equally thick.
        var grid = Area(name: "grid").Fill().Holds([.. Enumerable.Range(1, 2).SelectMany(static i => new Component[]
        {
            Shape(Theme.Text.WithAlpha(0.5f)).Fill()
                .With(line => (line.Rect.AnchorMin, line.Rect.AnchorMax) = (new Vector2(i / 3f - 0.0008f, 0), new Vector2(i / 3f + 0.0008f, 1))),
            Shape(Theme.Text.WithAlpha(0.5f)).Fill()
                .With(line => (line.Rect.AnchorMin, line.Rect.AnchorMax) = (new Vector2(0, i / 3f - 0.0015f), new Vector2(1, i / 3f + 0.0015f))),
        })]);
        var (keyboard, pad) = (Key("F"), Key("Y"));
        var lines = Toggle("", true, name: "gridToggle");
        string[] heads = ["collectionStreet", "collectionNight", "collectionWinter"];
        // The same key labels the button, names its object and later fills the page title. ToArray
        // is needed: the loop below, the row and the switcher must all get the same tabs, while a
        // bare query would make new buttons for each of them.
        var tabs = heads.Select(head => Button("", name: head).Says(head).Object.Add<SampleTab>(tab => (tab.Head, tab.Title) = (head, title))).ToArray();
        foreach (var tab in tabs) tab.Button = tab.Object.Get<Button>()!;
        // The switcher receives its tabs before Once sets the index to 0. By then each tab also
        // has its Button and the shared title, which its state change writes to.
        return Column(24, 48).OnPanel().Size(1320, 900).Pin(Place.Middle).Holds(
            Row(24).Holds(title.Grow(), Sign(Icon.Grid, Theme.Caption, Theme.Muted), lines,
                Row().Holds(keyboard, pad).And<Flow, GamepadButton>(hint => (hint.Default, hint.Gamepad) = (keyboard.Object, pad.Object))),
            Row(12).Holds([.. tabs]).And<Flow, TabSwitcher>(switcher => switcher.Tabs = tabs)
                .And<Flow, Once>(static once => once.Does = static thing => thing.Get<TabSwitcher>()!.ActiveTabIndex = 0),
            Area(name: "picture").Grow().And<Rect, Mask>()
                .Holds(Picture(Assets.Load<Sprite>("UpdateLog/page0")).With(static road => road.KeepsShape = false).Fill(), grid)
                .And<Rect, GridSwitcher>(switcher => (switcher.Grid, switcher.Toggle) = (grid.Object, lines)));

        static Component Key(string letter) => Row(0, (18, 0), Align.Middle, name: "key").Height(48).On(Theme.Ink, 8, 2).Holds(Title(letter, Theme.Normal));
    }

    private sealed class SampleTab : BaseTab
    {
        public string Head { get; set; } = "";
        /// <summary>
        /// The page's one title, shared by the tabs. It must be set before a tab becomes active.
        /// </summary>
        public Label Title { get; set; } = null!;

        /// <summary>
        /// Redraws the tab's frame for either state, but writes the title only when the tab becomes
        /// active. If a tab that is left wrote it too, the order of the two calls would decide
        /// which heading remains.
        /// </summary>
        protected override void OnStateChanged(bool state)
        {
            var back = Object.Get<Image>()!;
            (back.Edge, back.Border) = (state ? Theme.Accent : Theme.Line, state ? 3 : 2);
            if (state) Title.Object.Add<TopHeader>(header => header.Title = Title).UpdateTitle(LocalizationService.Instance.GetTextByKey(Head));
        }
    }

    /// <summary>Steps of match widgets, one after another and together, for ever.</summary>
    [Sample("Foundation.Steps")]
    private static Component Steps()
    {
        var (medal, word, bar, jitter, runner) = (Picture(Assets.Load<Sprite>("Markers/Crown"), 200, 200), Title("3", 200, align: Align.Middle),
            Shape(Theme.Accent, 6).Fill(), Picture(Assets.Load<Sprite>("Markers/Bomb"), 160, 160), Text("", Theme.Caption));
        (bar.Way, bar.Lean) = (FillWay.Right, Theme.Lean);
        runner.Says("supportProgressAnswer");
        // The row arranges the fixed areas of 220 by 220, not the pictures in them, so that
        // scaling or moving a picture doesn't push its neighbours. The mover's window of 820
        // repeats the width of the masked area around it; keep the two equal.
        return Column(48, 72, Align.Middle, Align.Middle).OnPanel().Pin(Place.Middle).Holds(
            Row(120, along: Align.Middle).Holds(Area(220, 220).Holds(medal.Pin(Place.Middle)), Area(220, 220).Holds(word.Pin(Place.Middle)), Area(220, 220)
                .Holds(jitter.Pin(Place.Middle).And<Image, SharpPosition>(static shake => shake.Borders = new Vector2(6, 6)))),
            Shape(Theme.Ink, 6).Size(820, 26).With(static track => track.Lean = Theme.Lean).Holds(bar),
            Area(820, 60, "window").And<Rect, Mask>()
                .Holds(runner.Pin(Place.Left).And<Label, TextMover>(static mover => (mover.Window, mover.Delay) = (820, 1.5f))))
            .And<Flow, Once>(once => once.Does = _ =>
            {
                // The text is set by a step of its own because all three counts are built in
                // advance: a plain assignment would leave "1" on the screen from the start. The
                // delay of 0.8 seconds outlasts the 0.3 of the scaling and fading, which leaves
                // half a second to read the number.
                IAnimate Count(string text) => new CompositeParallelAnimate(new MakeActionAnimate(() => word.Text = text),
                    new ScaleToOriginalAnimate(word.Transform, 1.8f, 1, duration: 0.3f, curve: null, useUnscaledTime: false),
                    new FadeAnimate(word, group: null, 0, 1, duration: 0.3f), new DelayAnimate(0.8f));
                // Three counts of 0.8 seconds and a last step of 1.2 make a round of about 3.6
                // seconds, which the decorator repeats. The handler is empty because only the
                // subscription matters, not the values.
                new LoopedAnimateDecorator(new CompositeConsistentAnimate(
                    Count("3"), Count("2"), Count("1"),
                    new CompositeParallelAnimate(new FillerAnimate(bar, 0, 1, duration: 1.2f),
                        new Rotate2DShakerAnimate(medal.Transform, rangeRotate: 14, duration: 1.2f, frequency: 6, curve: null),
                        new MoveToOriginalAnimate(medal.Transform, new Vector3(0, 60, 0), duration: 0.4f, curve: null,
                            MoveToOriginalAnimate.SpaceMode.Local, useUnscaledTime: false))))
                    .Animate().Subscribe(static _ => { });
            });
    }

    [Sample("Foundation.Rewards")]
    private static Component Rewards()
    {
        var stage = Area(name: "Rewards").Fill();
        // Small areas without a picture, which serve as places for the animations to start from or
        // fly to.
        var (left, middle, right) = (Spot(-700), Spot(0), Spot(700));
        // The track takes its width from the animation's own constant, so that both agree on how
        // long a full bar is. The animation is given the fill's rect to work on.
        var track = Shape(Theme.Ink, 6, "track").Size(AnimationBonusFinish.FullBar, 28).Pin(Place.Bottom, 0, 160);
        var fill = Shape(Theme.Info, 6, "fill").Size(620, 28).Pin(Place.Left);
        var progress = Text("", Theme.Caption, align: Align.Middle, name: "experience").Pin(Place.Bottom, 0, 100);
        var silver = Title("0", Theme.Title, Theme.Silver, name: "silver").Pin(Place.Right, -180, 120);
        var bonus = AnimationBonusFinish.Make(middle);
        var result = AnimationResultFinish.Make();
        stage.Holds(left, middle, right, track.Holds(fill), progress, silver, bonus, result);
        // Local positions are relative to the parent, so they are set after the stage holds both.
        // -700 is the x of the left spot.
        bonus.Transform.LocalPosition = new Vector3(-700, 0, 0);
        result.Transform.LocalPosition = new Vector3(-700, 120, 0);
        return stage.And<Rect, Once>(once => once.Does = _ =>
        {
            // The career is in place before either animation starts, and a new one begins at the
            // same 390 points each time.
            Current<ICareer>.It = new SampleCareer();
            // The text and the number are separate arguments that nothing compares: "+150 XP" must
            // be kept in step with 150, and "+9 000" below with 9000.
            bonus.StartAnimationBonus(stage.Transform, "+150 XP  First place", Theme.Info, right, 150, fill.Rect, progress);
            result.StartAnimationResultFinish(stage.Transform, "+9 000 <sprite=4>", Theme.Silver, right, middle, 9000, silver);
        });

        static Rect Spot(float x) => Area(10, 10, "spot").Pin(Place.Middle, x);
    }

    /// <summary>A season's strip with two rows, and one with its marks under the middle of its cards.</summary>
    [Sample("Foundation.AwardStrip")]
    private static Component Awards()
    {
        var season = AwardStrip.Make(TwoCards, static (card, step) => card.Object.GetInChildren<Label>()[0].Text = $"{step + 1}", 200).Height(560);
        season.Unit = "<sprite=28>";
        // The marks run from 0 to 14750 in steps of 250. 7630 lies between step 30 at 7500 and
        // step 31 at 7750, so the strip starts about half way between two cards.
        season.Show([.. Enumerable.Range(0, 60).Select(static step => step * 250L)], 7630);
        var total = AwardStrip.Make(TwoCards, static (card, step) => card.Object.GetInChildren<Label>()[0].Text = $"{step + 1}", 300).Height(320);
        (total.MarkAt, total.Write, total.Color) = (0.5f, static dollars => $"${dollars}", Theme.Good);
        // These steps are uneven, unlike those of the season, and 20 is half way from 10 to 30.
        // The place, text and colour of the marks are set before they are shown.
        total.Show([10, 30, 60, 100, 200], 20);
        // Earning 400 moves on by 1.6 steps: from 7630 to 8030 it passes the marks at 7750 and
        // 8000.
        return Column(30, 40).Fill().Holds(season, total, Row(along: Align.Middle).Holds(
            MainButton("Earn", () => season.MoveTo(season.Value + 400)),
            Button("To the end", () => season.MoveTo(60 * 250))));

        // Makes a new pair of cards at each call. Only the upper card has a label, and the fillers
        // above take the first label they find; another one ahead of it would get the number
        // instead. Steps count from zero, hence the added one.
        static Flow TwoCards() => Column(12).Holds(
            Column(0, 12, Align.Middle).OnCard().Grow().Holds(Title(align: Align.Middle)),
            Column(0, 12, Align.Middle).OnCard().Grow());
    }

    [Sample("Foundation.Decorations")]
    private static Component Decorations()
    {
        // Negative insets let the glow reach 20 beyond its area on each side: 200 by 200 around
        // 160 by 160.
        var glow = Shape(Theme.Accent, 60, "glow").Fill(-20, -20, -20, -20).With(light => light.Soft = 30);
        var streak = Shape(Color.White.WithAlpha(0.35f), name: "streak").Size(90, 200).Pin(Place.Left)
            .With(light => (light.Lean, light.Soft) = (Theme.Lean, 20));
        // The mask cuts off the streak, which at 200 is taller than the panel's 160 and would
        // otherwise stick out.
        var panel = Area(name: "panel").Size(420, 160).On(Theme.Premium, Theme.CardRadius).And<Rect, Mask>();
        var gift = Sign(Icon.Gift, 96, Theme.Gold, "gift").Size(140, 140);
        var wave = Shape(Theme.Info, 80, "wave").Size(160, 160);
        return Row(100, 80, Align.Middle).OnPanel().Pin(Place.Middle).Holds(
            Area(name: "light").Size(160, 160).Holds(glow, Sign(Icon.Star, 90, Theme.Ink).Pin(Place.Middle))
                .And<Rect, LightAnimationAsset>(asset => asset.Animation.Light = glow),
            panel.Holds(streak).And<Rect, RunningLightAnimationAsset>(asset => (asset.Animation.Light, asset.Animation.Panel) = (streak, panel)),
            gift.And<Label, ShakeAnimationAsset>(asset => (asset.Animation.Graphics, asset.Animation.ShakeCount) = (gift.Rect, 6)),
            wave.And<Image, SkillWaveAnimation>()
                .And<Image, Once>(once => once.Does = static thing => thing.Get<SkillWaveAnimation>()!.Play(isOneTime: false)));
    }

    /// <summary>A street with something to find ahead, at the side and behind.</summary>
    [Sample("Foundation.Waypoints")]
    private static Component Waypoints()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        // The camera stands at x 0 and z 0 because the followers turn their targets about the
        // world's upright axis; elsewhere the targets would not circle it.
        camera.Transform.Position = new Vector3(0, 3, 0);
        var overlay = Area(name: "Waypoints").Fill();
        Follow(WaypointType.Crown, new Vector3(-4, 1, 22), 0);
        Follow(WaypointType.Coin, new Vector3(9, 1, 14), 0);
        Follow(WaypointType.Bomb, new Vector3(60, 1, 5), 0);
        Follow(WaypointType.Hunt, new Vector3(-2, 1, -30), 0);
        // The only target that moves: at 40 degrees a second it goes round in nine seconds and so
        // passes ahead, at the sides and behind.
        Follow(WaypointType.Custom, new Vector3(0, 1, 26), 40);
        return overlay;

        void Follow(WaypointType type, Vector3 target, float speed)
        {
            var waypoint = UIWaypoint.Make();
            overlay.Holds(waypoint);
            // The follower gets its waypoint and target as it is added, before its OnStart and
            // OnFrame use them.
            waypoint.Object.Add<Follower>(follower =>
                (follower.Waypoint, follower.Type, follower.Target, follower.DegreesASecond) = (waypoint, type, target, speed));
        }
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
            // Only the custom type is given a text. The marker is initialised before it is
            // enabled.
            Waypoint.Init(Type, outline: true, customText: Type == WaypointType.Custom ? "Rally" : null);
            Waypoint.SetEnabled(true);
        }

        protected override void OnFrame()
        {
            // The angle comes from the whole time and isn't added up frame by frame, so the frame
            // rate doesn't affect it. After 4.5 seconds at 40 degrees, (0, 1, 26) has become (0,
            // 1, -26). A speed of 0 leaves the target where it is.
            var turn = Maths.AxisAngle(Vector3.UnitY, (float)Clock.Time * DegreesASecond);
            Waypoint.UpdateWaypoint(Vector3.Transform(Target, turn));
        }
    }

    /// <summary>
    /// The figures must fit together: 1000 - 390 leaves 610 to the next level, and so does 9000 -
    /// 8390.
    /// </summary>
    private sealed class SampleCareer : ICareer
    {
        public int Level => 12;
        public int Experience { get; private set; } = 390;
        public int ExperienceOfLevel => 1000;
        public long TotalExperience { get; private set; } = 8390;
        public long TotalOfNextLevel => 9000;

        /// <summary>
        /// Adds the same whole number to both sums, which keeps them in step. Fractions are dropped
        /// at each call, so 0.6 adds nothing however often it comes. The level is fixed, so the
        /// bonuses should stay below 610 in total; the sample's 150 leads to 540 and 8540.
        /// </summary>
        public void AccrualOfBonuses(float value)
        {
            Experience += (int)value;
            TotalExperience += (int)value;
        }
    }
}
