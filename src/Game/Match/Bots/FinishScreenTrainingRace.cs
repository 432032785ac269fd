/*
 * Shows the table of the race beside the player's place, with a medal and a reward where he has
 * earned them. Make hands over the rows and the silver, and OnWake builds the whole panel from
 * them once. The button ends the training as a success, which leads to the garage.
 */
using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Bots;

/// <summary>The results of the training race, and the way back to the garage.</summary>
public sealed class FinishScreenTrainingRace : Component
{
    /// <summary>
    /// The rows must come in finishing order, because a row's index is taken as its place.
    /// </summary>
    private List<TrainingResult> results = [];
    /// <summary>
    /// At 0 or less the reward row stays hidden.
    /// </summary>
    private int silver;

    /// <param name="silver">What the place has earned.</param>
    public static FinishScreenTrainingRace Make(List<TrainingResult> results, int silver) =>
        New<FinishScreenTrainingRace>("Training result").Fill().With(made => (made.results, made.silver) = (results, silver));

    protected override void OnWake()
    {
        // Counts from 0, so the winner has 0, while Row prints the place plus one. Without a row
        // for the player it would be -1.
        var place = results.FindIndex(static row => row.IsPlayer);
        var sparks = Sparks();
        var won = Medal.AtPlace(place);
        // Stays null for a place without a medal; the check further down then leaves before the
        // drop and the medal's sound.
        var medal = won == Medal.None ? null : MedalPicture.Make(won).Pin(Place.TopRight, -20, 40);
        this.Holds(Column(14, (48, 40), name: "Results").OnPanel().Width(860).Pin(Place.Left, 90, 0).Appears().Holds(
            Area(height: 270, name: "Outcome").Holds(
                Text("", Theme.Normal, Theme.Muted).Says("yourPlace").Pin(Place.TopLeft),
                Title(UIObject.PlaceInWords(place), 170, name: "Place").Pin(Place.Left, 0, -16),
                medal,
                sparks),
            Column(8, name: "Places").Holds([.. results.Select(Row)]),
            Kit.Row(16, (20, 8), name: "Reward").With(row => row.Object.Active = silver > 0).Holds(
                Text().Says("rewardForPlace").Grow(),
                Title($"+{Currencies.Format(Currency.SL, silver)}", Theme.Caption)),
            Line(),
            MainButton("", static () => ModeWithBots.EndTraining(success: true), "Continue").Says("toGarage")));
        Object.Add<SoundEmitter>(UIObject.QuietenWorld);
        // Comes before the check for a medal, since it depends on the place alone.
        if (place == 0) sparks.Burst();
        if (medal is null) return;
        MedalPicture.Drop(medal);
        Sound.Play(OrvoSettings.Instance.GetFinishMedalSound(won));
    }

    /// <summary>
    /// Select passes the row's index as the place, so the first row reads 1. The player's own name
    /// and time stand out in the accent colour.
    /// </summary>
    private static Component Row(TrainingResult row, int place)
    {
        var color = row.IsPlayer ? Theme.Accent : Theme.Text;
        return Kit.Row(16, (20, 8), name: row.Name).On(Theme.Raised, Theme.CardRadius).Holds(
            Title($"{place + 1}", Theme.Caption, Theme.Muted, Align.Middle).Width(48),
            Text(row.Name, color: color).Grow(),
            Title(UIObject.NiceTime(row.Time, decimals: true), Theme.Caption, color, Align.End).Width(200));
    }
}
