using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Panels;

namespace Orvo.Game.Tasks.Deliveries;

/// <summary>Something to carry.</summary>
/// <param name="Name">The key of its text.</param>
/// <param name="Cost">Silver that each of them brings.</param>
/// <param name="Target">How many are wanted.</param>
public sealed record Cargo(string Name, int Cost, int Target);

/// <summary>Cargo that has to be brought from its places to the finish, one after the other.</summary>
public sealed class DeliveryTaskConfig : TaskConfig
{
    public Cargo[] cargos = [];

    /// <summary>Seconds for which the results stay.</summary>
    public int endTimeout = 8;

    public DeliveryTaskConfig() => (maxPlayers, pays, maxTaskTime) = (1, "delivery", 360);

    public override string TaskIcon => Icon.Gift;

    public override IEnumerable<(string Icon, string Text)> Facts =>
        [(Icon.Clock, UIObject.CachedNiceTime(maxTaskTime)), .. cargos.Select(static cargo => (Icon.Gift, $"{cargo.Target} × {Say(cargo.Name)}"))];

    protected override string NameKey => "chTaskName_Delivery";
    protected override string DescriptionKey => "chTaskDescription_Delivery";

    /// <summary>Adds the worth of all cargo to what the settings pay.</summary>
    public override TaskReward[] Pay(TaskReward[] paid) => [new(Currency.SL, cargos.Sum(static cargo => cargo.Cost * cargo.Target)), .. paid];

    public override Color GetTaskPointRayColor() => Theme.Gold;
    public override TaskHandler AddHandler(SceneObject manager) => manager.Add<DeliveryHandler>();
    public override TaskInfoPanel MakeInfoPanel() => PartyInfoPanel.Make();
}
