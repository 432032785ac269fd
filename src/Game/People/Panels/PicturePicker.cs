using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Lobby.Screens;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Panels;

/// <summary>Pictures to choose from, sorted into tabs.</summary>
internal sealed class PicturePicker<T> : Component
{
    // Where sizes are added up below, 8 is the gap between two pictures, and 56 the room at both sides of them.
    private const float Cell = 104, Head = 112, Foot = 24, MostHeight = 520;

    private readonly List<Button> tabs = [];
    private Func<T, string> pictureOf = null!;
    private Action<T> choose = null!;
    private ListView<PictureButton> pictures = null!;
    private Label nothing = null!;
    private Flow head = null!;
    private IReadOnlyList<T> shown = [];
    private int columns;

    /// <param name="pictureOf">The picture's path.</param>
    public static PicturePicker<T> Make(int columns, Func<T, string> pictureOf, Action<T> choose)
    {
        var made = New<PicturePicker<T>>("Pictures to choose").OnPanel().Size(columns * (Cell + 8) + 56, MostHeight);
        (made.pictureOf, made.choose, made.columns) = (pictureOf, choose, columns);
        return made.Holds(
            made.head = Row(10, (24, 20)).Pin(Place.TopLeft).Width(columns * (Cell + 8) + 56),
            (made.pictures = List(() => PictureButton.Make(choose), made.Fill, rowHeight: Cell, columns: columns, name: "Pictures")).View
                .Fill(24, Head, 24, Foot),
            made.nothing = Text("", Theme.Normal, Theme.Muted, Align.Middle).Says("noAnimations").Wrapped().Fill(60, 160, 60, 60).Hidden());
    }

    /// <param name="first">The tab that is open at first.</param>
    public void Offer(int first, params (string Sign, IReadOnlyList<T> Choices)[] lists)
    {
        foreach (var tab in tabs) tab.Object.Destroy();
        tabs.Clear();
        for (var i = 0; i < lists.Length; i++)
        {
            var (number, choices) = (i, lists[i].Choices);
            tabs.Add(IconButton(lists[i].Sign, () => Show(number, choices), $"Tab {i + 1}"));
            // Empty tabs are hidden, except for the open one and the last, which holds everything.
            head.Holds(tabs[i].Hidden(choices.Count == 0 && i != first && i != lists.Length - 1));
        }
        Show(first, lists[first].Choices);
    }

    private void Show(int number, IReadOnlyList<T> choices)
    {
        for (var i = 0; i < tabs.Count; i++) tabs[i].Label!.Color = i == number ? Theme.Accent : Theme.Text;
        shown = choices;
        nothing.Object.Active = choices.Count == 0;
        pictures.Count = choices.Count;
        pictures.Refresh();
        // The panel is as tall as its pictures need. Where that would be too tall, they scroll.
        var rows = Math.Max((choices.Count + columns - 1) / columns, choices.Count == 0 ? 2 : 1);
        this.Height(Math.Min(Head + rows * (Cell + 8) + Foot, MostHeight));
    }

    private void Fill(PictureButton button, int place) => button.Show(shown[place], pictureOf(shown[place]));

    private sealed class PictureButton : Component
    {
        private LatePicture picture = null!;
        private Button button = null!;
        private T choice = default!;

        public static PictureButton Make(Action<T> choose)
        {
            var made = New<PictureButton>("Choice").Size(Cell, Cell);
            made.button = CardButton(() => choose(made.choice)).Fill();
            return made.Holds(made.button.Holds(made.picture = LatePicture.Make(Cell - 16, Cell - 16).Pin(Place.Middle)));
        }

        public void Show(T shown, string path)
        {
            // The button is named after the last two parts of the path.
            (choice, button.Object.Name) = (shown, path[(path.LastIndexOf('/', path.LastIndexOf('/') - 1) + 1)..]);
            picture.Path = path;
        }
    }
}
