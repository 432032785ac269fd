using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Shell;

/// <summary>Half of the players see loading screens of another look. This computer chooses at once, and the player's account keeps the choice.</summary>
public static class AlternativeLoadingTester
{
    private const string AbTest = "AlternativeLoadingTest";

    /// <summary>Whether this loading screen has the other look. What the account says counts from the next one on.</summary>
    public static bool Choose()
    {
        if (OrvoSettings.Instance.pushAlternativeLoading) return true;
        if (!Store.Main.Has(AbTest)) Store.Main.Set(AbTest, Draw.Int(0, 2));
        var look = Store.Main.GetInt(AbTest);
        var tests = ABTestManager.Now;
        if (tests.TryGetAbTestStatus(AbTest, out var group)) Store.Main.Set(AbTest, group);
        else tests.SetUserABTestStatus(AbTest, look);
        return look == 1;
    }
}
