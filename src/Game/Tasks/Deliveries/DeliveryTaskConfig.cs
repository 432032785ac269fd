using Orvo.Engine.Ui;
using Orvo.Game.Tasks.Panels;

namespace Orvo.Game.Tasks.Deliveries;

/// <summary>Something to carry, what it brings, and how many of it are wanted.</summary>
public sealed record Cargo(string displayedName, int cost, int target);

/// <summary>Cargo that has to be brought from its places to the finish. No place of the streets offers it yet.</summary>
public sealed class DeliveryTaskConfig : TaskConfig
{
    public Cargo[] cargos = [];

    public DeliveryTaskConfig() => maxPlayers = 1;

    public override string TaskIcon => Icon.Gift;

    protected override string NameKey => "chTaskName_Delivery";
    protected override string DescriptionKey => "chTaskDescription_Delivery";

    public override Color GetTaskPointRayColor() => Theme.Gold;
    public override TaskHandler AddHandler(SceneObject manager) => manager.Add<DeliveryHandler>();
    public override TaskInfoPanel MakeInfoPanel() => PartyInfoPanel.Make();
}
