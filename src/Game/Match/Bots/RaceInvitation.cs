using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Shell.Training;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Bots;

/// <summary>Invites a newcomer to a race before he chooses his first car: it is the best way to find out what he likes.</summary>
public sealed class RaceInvitation : Component
{
    private Component card = null!;
    private Button race = null!;

    /// <summary>The invitation is there for as long as the newcomer is at his first step.</summary>
    public static RaceInvitation AddTo(LearningController steps)
    {
        var made = New<RaceInvitation>("Race invitation").Fill();
        made.Holds(made.card = Column(16, (32, 26), name: "Invitation").OnPanel().Width(470).Pin(Place.TopLeft, 48, -150).Holds(
            Title("", Theme.Caption).Says("raceFirst"),
            Text(size: Theme.Small, color: Theme.Muted).Wrapped().Says("raceFirstAbout"),
            made.race = MainButton("", ModeWithBots.LoadindTraining, "tryRace").Says("firstRace")));
        steps.Holds(made);
        steps.AddHelperToStep(made.Object, LearningStep.NewPlayer);
        return made;
    }

    protected override void OnStart() => Current<IGarageScreens>.It?.Switched.RefreshWhileShown(this, Show);

    private void Show()
    {
        card.Object.Active = Current<IGarageScreens>.It?.CurrentScreen == ScreenId.CarShop;
        // For keyboard and gamepad, the focus starts on the race, not on buying the car on show.
        if (card.Object.Active) Focus.Lead(race);
    }
}
