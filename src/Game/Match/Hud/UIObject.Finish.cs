using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The finish panel: the player's own result on the left, everybody's in the middle, his awards on the right.
public sealed partial class UIObject
{
    private const float SecondsToMedal = 0.8f;
    private const float SecondsToAwards = 0.3f;

    private Component medalsParent = null!;
    private Button playAgain = null!;
    private ResultFinishPanel awards = null!;
    private SilverOffer silverBonusAfterRace = null!;

    private Sparks confetti = null!;

    /// <summary>The results.</summary>
    public SceneObject finishUI { get; private set; } = null!;

    /// <summary>Something that the match has brought, to be shown with the results.</summary>
    public void AddAward(string key, int amount, Currency currency) => awards.Add(Say(key), amount, currency);

    public void AddEventPoints(int amount) => awards.AddEventPoints(Say("eventPoints"), amount);

    public void AddNotice(string key) => awards.AddNotice(Say(key));

    /// <summary>
    /// Something begins or ends that the player must see. Whatever he has opened over the road closes, and an open question is answered with no.
    /// </summary>
    public void ClearRoad()
    {
        SettingsManagerGame.Instance?.CloseAll();
        Current<IPhotoMode>.It?.HideForced();
        if (isAsking) ConfirmationController.instance?.Withdraw();
    }

    /// <summary>The player is done: nothing that belongs to the road stays.</summary>
    public void EndDriving()
    {
        ClearRoad();
        isDone = true;
        OfferCancel(null);
        ShowHint("");
        Counter.SetValue(-1);
    }

    /// <summary>Shows the results, once everything is counted.</summary>
    public void StartTableFinishPanel()
    {
        finishUI.Active = true;
        ShowNames();
        medalsParent.Object.Active = awardedMedal != Medal.None;
        playAgain.Says(SoloPlay.IsNextEarned ? "nextCourse" : "playAgain");
        EndWaiting();
        waitingLabel.Active = false;
        isDone = true;
        OfferChat();
        awards.AddVersusPoints(Say("versusPoints"), versusPoints.Collected);
        silverBonusAfterRace.Begin();
        StartRoutine(Celebrate());
        Current<IMatchPeople>.It?.ShowMood(MoodOf(awardedMedal, reachedPlace, playerLabelsInTable.Count));
    }

    /// <summary>A player who drives alone is first without having won anything. A draw is nobody's defeat.</summary>
    internal static Mood MoodOf(Medal medal, int place, int players) =>
        medal == Medal.Gold || place == 0 && players > 1 ? Mood.Won
        : medal != Medal.None || place == Draw || place is 1 or 2 && players > 3 ? Mood.Placed : Mood.Lost;

    /// <summary>Places a medal on the panel.</summary>
    public void PushMedal(Medal medal)
    {
        if (medal == Medal.None) return;
        var won = MedalPicture.Make(medal);
        medalsParent.Holds(won);
        MedalPicture.Drop(won);
    }

    /// <summary>Cars and world are quieter for as long as results are shown.</summary>
    internal static void QuietenWorld(SoundEmitter room) => (room.Event, room.PlaysWhenShown) = ("event:/Rooms/Paused", true);

    private IEnumerator Celebrate()
    {
        if (awardedMedal != Medal.None)
        {
            Sound.Play(OrvoSettings.Instance.GetFinishMedalSound(awardedMedal));
            yield return Wait.Seconds(SecondsToMedal);
            PushMedal(awardedMedal);
            if (awardedMedal == Medal.Gold) confetti.Burst();
            yield return Wait.Seconds(SecondsToAwards);
        }
        awards.AnimationAwardsForRace();
    }

    private Component Results()
    {
        silverBonusAfterRace = SilverOffer.Make();
        silverBonusAfterRace.Paid += amount => AddAward("rewardedVideo", amount, Currency.SL);
        return Shape(Theme.Ink.WithAlpha(0.2f), 0, "Results").With(static veil => veil.Bottom = Theme.Ink.WithAlpha(0.1f)).Fill().Hidden()
            .With(veil => (finishUI = veil.Object).Add<SoundEmitter>(QuietenWorld)).Holds(
                Area(name: "Finish").Size(1800, 1000).Pin(Place.Middle).Holds(
                    Row(28, across: Align.Start, name: "Columns").Fill(bottom: 120).Holds(Outcome(), Table(), awards = ResultFinishPanel.Make().Width(490)),
                    silverBonusAfterRace.Pin(Place.BottomLeft),
                    Row(20, name: "Ways out").Pin(Place.BottomRight).Holds(
                        TalkButton("Talk after the race"), ChatButton("Chat after the race"),
                        // In spite of its name, FinishScreen leads away from the results here.
                        Button("", FinishScreen, "Watch the others").Says("watchOthers").With(button => watchOthers = button),
                        playAgain = Button("", PlayAgain, "Play again"),
                        MainButton("", ExitGame, "Continue").Says("backToGarage").AsBack())));
    }

    private Component Outcome() => Column(20, name: "Outcome").Width(440).Holds(
        medalsParent = Area(name: "Medals").Size(440, 300).Holds(confetti = Sparks()),
        finishText = Title("", 120, Theme.Text, Align.Middle).Shadowed(),
        // The panel keeps the text readable when the picture behind it is as bright as the letters.
        Row(0, (28, 12), name: "Medal's terms").OnPanel().Hidden().Holds(trophyText = Text("", Theme.Small, Theme.Text, Align.Middle).Wrapped().Grow()),
        Row(16, (28, 16), name: "Value").OnPanel().Holds(
            TimePoints = Text("", Theme.Normal, Theme.Muted).Grow(), finishTime = Title("", Theme.Title)),
        Row(16, (28, 12), name: "Record").OnPanel().Holds(
            recordTiCr = Text("", Theme.Small, Theme.Muted).Grow(), recordTime = Title("", Theme.Caption, Theme.Gold)));

    private Component Table() => Column(8, 24, name: "Table").OnPanel().Grow().Holds(
        Row(12, new Edges(20, 0, 24, 0), name: "Headings").Height(40).Holds(
            Space(),
            infoGiveAway = Text("", Theme.Small, Theme.Muted, Align.End).Width(PlayerFinishBar.SecondWidth),
            infoTimeAndPoints = Text("", Theme.Small, Theme.Muted, Align.End).Width(PlayerFinishBar.ValueWidth)),
        tableWithPlayers = Column(8, name: "Players"));
}
