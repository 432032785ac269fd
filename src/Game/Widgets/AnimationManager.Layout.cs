using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

public partial class AnimationManager
{
    private const int OverAll = 100;
    private const float NoteLeft = 560, NoteLow = 196, NoteWidth = 632;

    private Component popUp = null!;
    private Component notePlace = null!;
    private Label popUpText = null!;
    private Button noteBar = null!;
    private Label bottomNote = null!;
    private Component loadingBar = null!;
    private Label loadingBarText = null!;
    private Component loadingBarIcon = null!;
    private Button cancelButton = null!;

    /// <summary>Puts the overlays into the scene that is being made.</summary>
    public static AnimationManager Create()
    {
        var overlays = Make();
        Canvas.Create("Overlays", OverAll).Holds(overlays);
        return overlays;
    }

    public static AnimationManager Make()
    {
        var overlays = New<AnimationManager>("Overlays").Fill();
        overlays.Build();
        return overlays;
    }

    /// <summary>Advice may stand where the note at the bottom does, which then goes above it. With four zeros it goes back to its place.</summary>
    /// <param name="left">The edges of the advice, from the window's lower left corner.</param>
    public void KeepNoteOff(float left, float right, float low, float top)
    {
        const float Between = 16;
        var isInWay = left < NoteLeft + NoteWidth && right > NoteLeft && low < NoteLow + noteBar.Rect.Height + Between;
        notePlace.RectOf().Position = new Vector2(NoteLeft, isInWay ? Math.Max(NoteLow, top + Between) : NoteLow);
    }

    /// <summary>Hides the note at the bottom while a panel needs its place.</summary>
    public void HideNote(bool isHidden) => notePlace.Object.Active = !isHidden;

    private void Build()
    {
        popUp = Row(20, (32, 20), Align.Middle, name: "PopUp").OnPanel().Pin(Place.Top, 0, -132);
        popUp.RectOf().MinHeight = 84;
        popUp.Object.Get<Image>()!.CatchesTouches = false;
        popUpText = Text(align: Align.Middle, name: "popUpText").Wrapped();
        popUpText.Rect.MaxWidth = 780;

        // The garage leaves this place free: above its doors, between the car's name and the way out.
        notePlace = Area(NoteWidth, Theme.Touch, "Place of the note").Pin(Place.BottomLeft, NoteLeft, NoteLow);
        noteBar = CardButton(AnswerNote, "BottomNote", padding: (24, 8)).Pin(Place.BottomLeft).Width(NoteWidth);
        noteBar.RectOf().MinHeight = Theme.Touch;
        bottomNote = Text(size: Theme.Small, name: "bottomNote").Wrapped().Grow();

        loadingBar = Area(name: "LoadingBar").On(Theme.Ink.WithAlpha(0.62f), catches: true).Fill();
        loadingBarIcon = New<LoadingStripes>("icon").Size(220, 56);
        loadingBarText = Text(size: Theme.Caption, align: Align.Middle, name: "loadingBarText").Wrapped();
        loadingBarText.Rect.MaxWidth = 900;
        cancelButton = Button("", Cancel, "cancelButton").Says("cancel");
        cancelButton.GoesBack = true;

        this.Holds(
            notePlace.Holds(noteBar.Holds(Row(20).Grow().Holds(Sign(Icon.Flag, Theme.Caption, Theme.Accent), bottomNote, Sign(Icon.Right, Theme.Small, Theme.Muted))).Hidden()),
            loadingBar.Holds(
                Column(28, (64, 48), Align.Middle, Align.Middle).OnPanel().Pin(Place.Middle).Holds(
                    loadingBarIcon, loadingBarText, cancelButton)).Hidden(),
            popUp.Holds(Shape(Theme.Accent, 2, "mark").Size(8, 40), popUpText).Hidden());
    }
}
