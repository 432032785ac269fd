/*
 * Lists the facts and the range of pay of a task. Content creates two empty containers, and each
 * UpdatePanel clears and refills them from the config, so one panel can serve several tasks in
 * turn.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>Offers a task without medals: how many players it needs, how long it is, and the least and the most that it pays.</summary>
public sealed class PartyInfoPanel : TaskInfoPanel
{
    private Component facts = null!, rewards = null!;

    public static PartyInfoPanel Make() => Make<PartyInfoPanel>();

    public override void UpdatePanel(TaskConfig taskConfig)
    {
        base.UpdatePanel(taskConfig);
        facts.Object.DestroyChildren();
        // A task for one player gets no such fact. Limits of 2 and 4 read 2–4, while equal limits
        // of 2 read just 2.
        if (taskConfig.maxPlayers > 1)
            Fact(Icon.People, taskConfig.minPlayers == taskConfig.maxPlayers ? $"{taskConfig.minPlayers}" : $"{taskConfig.minPlayers}–{taskConfig.maxPlayers}");
        foreach (var (icon, text) in taskConfig.Facts) Fact(icon, text);
        rewards.Object.DestroyChildren();
        // One row for each pair. If both ends are equal, the arrow and the second amount are left
        // out, so a fixed reward is not told twice.
        foreach (var (least, most) in taskConfig.CalculateRewards())
            rewards.Holds(Row(10, (14, 4)).On(Theme.Raised, Theme.CardRadius).Holds(
                Text(Tell(least), Theme.Normal), Space(), least == most ? null : Sign(Icon.Right, Theme.Small, Theme.Muted), Space(), least == most ? null : Text(Tell(most), Theme.Normal)));

        void Fact(string icon, string text) => facts.Holds(Row(8).Holds(Sign(icon, Theme.Normal, Theme.Muted), Title(text, Theme.Caption)));

        // MedalElement.Tell expects a whole table element, so the single reward is wrapped in one.
        // An amount of 0 gives an empty text.
        static string Tell(TaskReward reward) => MedalElement.Tell(new() { rewards = [reward] }, "");
    }

    protected override Component Content() => Column(12).Holds(facts = Wrap(24, name: "Facts"), rewards = Column(6, name: "Rewards"));
}
