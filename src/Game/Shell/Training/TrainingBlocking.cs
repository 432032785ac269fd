using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Shell.Training;

/// <summary>Explains the switches of a new room, each a few times. It stands on the panel that makes rooms.</summary>
public sealed class TrainingBlocking : Component
{
    /// <summary>The room's password, which keeps strangers out.</summary>
    private const string Blocking = "trainingBlocking";

    private const string Collisions = "trainingCollision";
    private const string PremiumRoom = "trainingPremiumRoom";

    private bool hasExplainedBlocking;

    /// <summary>Cars of the new room drive through each other. In modes for teams the same switch asks for two teams, which nothing explains here.</summary>
    public Toggle Collision { get; set; } = null!;

    /// <summary>Only members of the club may enter.</summary>
    public Toggle Premium { get; set; } = null!;

    public int MostShown { get; set; } = 3;

    /// <param name="index">0 to 2: password, collisions, rooms of the club.</param>
    public void ShowTrainingNotification(int index)
    {
        if (!Object.ActiveInTree) return;
        switch (index)
        {
            case 0 when !hasExplainedBlocking:
                hasExplainedBlocking = true;
                ShowTraining(Blocking);
                break;
            case 1 when Collision.Value:
                ShowTraining(Collisions);
                break;
            case 2 when Passes.Now.Membership is { status: true } && Premium.Value:
                ShowTraining(PremiumRoom);
                break;
        }
    }

    protected override void OnEnabled() => hasExplainedBlocking = false;

    private void ShowTraining(string key)
    {
        var count = Store.Main.GetInt(key);
        if (count >= MostShown) return;
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(key));
        Store.Main.Set(key, count + 1);
    }
}
