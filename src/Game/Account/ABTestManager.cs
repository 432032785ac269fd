using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

/// <summary>A test that shows each group of players something else. A group's number is the index of its weight, its share of all players.</summary>
public sealed record ABTest(string id, float[]? weights);

/// <summary>Which group of each test the player belongs to. It is drawn when first asked for, and stays with his account.</summary>
public sealed class ABTestManager : PlayerState<ABTestManager>
{
    public const int NoGroup = -1;

    private List<ABTest>? tests;
    private List<TestGroup>? groups;

    public bool UserTestsReady => tests is not null && groups is not null;

    /// <summary>The tests that are under way, for all players.</summary>
    public void SetABTests(string json) => tests = ContractJson.Read<List<ABTest>>(json) ?? [];

    /// <summary>The groups that this player is in.</summary>
    public void SetUserABTests(string? json) => groups = ContractJson.Read<List<TestGroup>>(json) ?? [];

    /// <summary>The player's group, which is drawn if he has none; <see cref="NoGroup"/> before the sign-in and for an unknown test.</summary>
    public int GetABTestStatus(string id) => TryGetAbTestStatus(id, out var known) ? known : SetUserABTestStatus(id, NoGroup);

    /// <summary>The group that the player is in already. None is drawn.</summary>
    public bool TryGetAbTestStatus(string id, out int group)
    {
        var known = groups?.Find(group => group.id == id);
        group = known?.status ?? NoGroup;
        return known is not null;
    }

    /// <summary>Puts the player into a group for good, or draws one for him. Nothing is kept for a test that the server does not have.</summary>
    public int SetUserABTestStatus(string id, int group)
    {
        if (!UserTestsReady || tests!.Find(test => test.id == id) is not { } test) return group;
        if (group == NoGroup) group = Choose(test.weights ?? [], Draw.Float(0, 1));
        groups!.Add(new TestGroup(id, group));
        Save(id, group).ByItself();
        return group;
    }

    /// <param name="value">0 to 1. Weights that add up to less leave some players in no group.</param>
    internal static int Choose(float[] weights, float value)
    {
        var sum = 0f;
        return Array.FindIndex(weights, weight => weight > 0 && value <= (sum += weight));
    }

    private async Task Save(string id, int group)
    {
        var (success, reason) = await ServerApi.User.UpdateABTestStatus(groups!);
        if (success) PlayfabController.ReportAppMetricaEvent("ABTest", id, $"{group}");
        else Log.Warn($"The group in {id} was not saved: {reason}");
    }
}
