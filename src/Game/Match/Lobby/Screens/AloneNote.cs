using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Bots;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>
/// Stands in place of the list of rooms while nobody else is there to play with: says so, offers what starts at once, and names the way to other players.
/// </summary>
internal sealed class AloneNote : Component
{
    private const float CardWidth = 306, CardHeight = 300, PictureWidth = CardWidth - 16;

    private LatePicture picture = null!;
    private Label course = null!, title = null!, about = null!;
    /// <summary>Who else drives alone, as it was written last.</summary>
    private string? others;

    public static AloneNote Make() => New<AloneNote>("Alone").Fill();

    protected override void OnWake() => this.Holds(Column(14, across: Align.Middle).Pin(Place.Middle).Holds(
        title = Title(align: Align.Middle),
        about = Text(color: Theme.Muted, align: Align.Middle),
        Row(16, (0, 12), across: Align.Stretch, name: "Solo").Holds(
            Way(() => SoloPlay.TryCourse(SoloPlay.NextCourse), "Solo test", "SkillsTest", course = About(), picture = Picture()),
            Way(static () => SoloPlay.Roam(Maps.Detroit), "Solo roam", "FreeRoam", About().Says("aloneRoam"), Picture(Maps.Detroit)),
            Way(SoloPlay.TryChallenge, "Solo challenge", "aloneChallenge", About().Says("aloneChallengeAbout"), Picture(Maps.Tokyo)),
            Way(static () => RoomListController.InsteadOfSearch(ModeWithBots.LoadindTraining, inOwnCar: false), "Solo race", "trainingRace", About().Says("aloneRace"), Picture(Maps.Desert))),
        WayForFriends.Make(CardWidth * 4)));

    protected override void OnEnabled()
    {
        (picture.Path, course.Text) = (SoloPlay.PictureOf(SoloPlay.NextCourse), SoloPlay.NameOf(SoloPlay.NextCourse));
        ShowOthers();
        StartRoutine(Lead());
    }

    protected override void OnFrame() => ShowOthers();

    private void ShowOthers()
    {
        var now = Elsewhere.Now.Alone.Who;
        if (now == others) return;
        others = now;
        title.Text = now.Length > 0 ? now : RoomTexts.Of("aloneTitle");
        about.Text = RoomTexts.Of(now.Length > 0 ? "othersAloneStarts" : "aloneStarts");
    }

    // For keyboard and gamepad, the focus starts on what can be played at once, not on a mode that waits for others.
    private IEnumerator Lead()
    {
        yield return null;
        Focus.Lead(picture.Object.GetInParents<Button>()!);
    }

    private static Component Way(Action go, string name, string title, Label about, LatePicture picture) =>
        CardButton(go, name, gap: 4, padding: 8).Size(CardWidth, CardHeight).Holds(
            picture, Title(size: Theme.Caption).With(static name => name.Overflow = Overflow.Shrink).Says(title), about);

    private static Label About() => Text(size: Theme.Small, color: Theme.Muted).Wrapped();

    private static LatePicture Picture() => LatePicture.Make(PictureWidth, PictureWidth * 9 / 16, radius: 5);

    private static LatePicture Picture(Maps map) => Picture().With(picture => picture.Path = ModePlaces.PictureOf(map.ConvertFromBaseToEventMap()));
}
