using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.SkillsTests;

// What spurs the player on: the medal that he can still have, and at each zone how he does against his best run.
public sealed partial class SkillsTest
{
    private const float SecondsOfSplit = 1.5f;

    /// <summary>The times at which the zones were reached in this run.</summary>
    private readonly List<float> splits = [];
    /// <summary>The times in the player's best run.</summary>
    private List<float> bestSplits = [];

    /// <summary>The course's own settings: its medals and its cars.</summary>
    private PathConfigDataSkillsTest? terms;
    private Medal? medalInReach;

    private string SplitsKey => RecordKey + "Zones";

    protected override void UpdateUI()
    {
        base.UpdateUI();
        if (terms is null || Medals.For(gameTime, terms) is var medal && medal == medalInReach) return;
        medalInReach = medal;
        if (UIObject.instance?.infoLabels[1] is not { } label) return;
        label.SetActive(medal != Medal.None);
        if (medal == Medal.None) return;
        label.SetSign(Icon.Star, HudLook.ColorOf(medal));
        label.SetText(UIObject.NiceTime(medal switch { Medal.Gold => terms.goldMedalTime, Medal.Silver => terms.silverMedalTime, _ => terms.bronzeMedalTime },
            decimals: true));
    }

    protected override void OnRecord() => Store.Main.Set(SplitsKey, splits);

    private void SetGoals()
    {
        bestSplits = Store.Main.Get<List<float>>(SplitsKey) ?? [];
        if (InfoGameMode.EventValidation(GameType.SkillsTest)) UIObject.instance?.ShowHint("throughTheGates");
    }

    private void TellSplit()
    {
        splits.Add(gameTime);
        if (activeZoneNumber == skillAchievementZone.Count || UIObject.instance is not { } hud) return;
        hud.ShowHint("");
        hud.NotificationPanel.ShowUniqueNotification($"{progress[activTotalZones]}   {Split(gameTime, bestSplits.ElementAtOrDefault(activTotalZones - 1))}",
            SecondsOfSplit, Icon.Flag);
    }

    /// <summary>The time of a zone; once there is a best run, how much sooner or later it is.</summary>
    internal static string Split(float time, float best)
    {
        if (best <= 0) return UIObject.NiceTime(time, decimals: true);
        var late = MathF.Round(time - best, 1);
        return $"<color=#{(late > 0 ? Theme.Bad : Theme.Good).ToHex()}>{late.ToString("+0.0;−0.0;0.0", LocalizationService.Instance.Culture)}</color>";
    }
}
