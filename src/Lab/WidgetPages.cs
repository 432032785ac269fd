using Orvo.Engine.Ui;
using Orvo.Places;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>
/// Every widget of the interface kit in each of its states, and any screen alone: --screen NAME shows one, --screens DIR saves
/// a picture of each and ends.
/// </summary>
[Scene(Scene)]
public static partial class WidgetPages
{
    public const string Scene = "Widgets";

    /// <summary>The chosen tab stays chosen when the page is laid out anew.</summary>
    private static int chosen;

    public static void Build()
    {
        Canvas.Create("Behind", -1).Object.Add<Behind>();
        var canvas = Canvas.Create("Widgets");
        var samples = Samples.Find();
        if (LabOptions.Screens.Value is { } folder)
        {
            canvas.Object.Add<ScreenPhotographer>(photographer => (photographer.Samples, photographer.Folder) = (samples, folder));
            return;
        }
        if (LabOptions.Screen.Value is { } name)
        {
            if (samples.TryGetValue(name, out var make)) canvas.Holds(make());
            else canvas.Holds(Text($"There is no screen \"{name}\". There are: {string.Join(", ", samples.Keys)}.").Wrapped().Width(1400).Pin(Place.Middle));
            return;
        }
        canvas.Holds(Page());
    }

    private static Component Page()
    {
        ToggleGroup tabs;
        Component[] pages = [Buttons(), States(), Values(), Texts(), Lists(), Images(), Icons()];
        return Column(24, (48, 32), name: "Page").Fill().Holds(
            Row(40).Holds(
                Title("Widgets", Theme.Title),
                tabs = Tabs("Buttons", "States", "Values", "Text", "Lists", "Pictures", "Icons"),
                Space(),
                IconButton(Icon.Close, App.Quit, "Close").Tip("Leaves the page").AsBack()),
            Area(name: "Body").Grow().Holds([.. pages.Select(page => page.Fill())])).With(_ =>
            {
                tabs.Switches(pages).Changed.Bind(static tab => chosen = tab);
                tabs.Value = chosen;
            });
    }

    /// <summary>Columns of groups, with room round them for when the page stands alone.</summary>
    private static Flow PageOf(string name, params ReadOnlySpan<Component?> columns) =>
        Row(24, across: Align.Start, name: name).Fill(48, 32, 48, 32).Holds(columns);

    /// <summary>A titled group on a panel.</summary>
    private static Flow Section(string title, params ReadOnlySpan<Component?> content) =>
        Column(20, 28, name: title).OnPanel().Holds(Text(title.ToUpperInvariant(), Theme.Small, Theme.Muted).With(text => text.Spacing = 0.08f)).Holds(content);

    /// <summary>Something to see behind glass panels, unless the screen brings a world of its own.</summary>
    private sealed class Behind : Component
    {
        private Image picture = null!;

        protected override void OnWake() => this.Holds(picture = Picture(Evening).Fill().With(back => back.KeepsShape = false));

        protected override void OnLateFrame() => picture.Object.Active = Camera.Main is null;
    }

    private sealed class ScreenPhotographer : Component
    {
        public IReadOnlyDictionary<string, Func<Component>> Samples { get; set; } = null!;
        public string Folder { get; set; } = "";

        protected override void OnStart() => StartRoutine(TakePictures());

        private IEnumerator TakePictures()
        {
            foreach (var (name, make) in Samples)
            {
                // A screen may bring things of its own into the world.
                var before = Scenes.Active.Roots.ToHashSet();
                Component screen;
                try
                {
                    screen = make();
                }
                catch (Exception fault)
                {
                    Log.Fault(fault, name);
                    continue;
                }
                this.Holds(Area(name: name).Fill().Holds(screen));
                // Long enough for everything that moves in, and for pictures that are taken one a frame.
                for (var i = 0; i < 24; i++) yield return null;
                yield return Wait.RealSeconds(0.8f);
                yield return Wait.EndOfFrame;
                Pictures.Save(Renderer.Capture(), Path.Combine(Folder, name + ".png"));
                screen.Transform.Parent!.Object.Destroy();
                foreach (var root in Scenes.Active.Roots.Where(root => !before.Contains(root)).ToArray()) root.Destroy();
                yield return null;
            }
            App.Quit();
        }
    }
}
