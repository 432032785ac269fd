using Orvo.Game.Tasks.Panels;

namespace Orvo.Tests.Game.Tasks;

public sealed class AprilTaskTests
{
    /// <summary>Each letter is a trick that the task needs. f: found, a: found and active, -: never found.</summary>
    [Theory]
    [InlineData("a", "aprilTaskAllowed")]
    [InlineData("aa", "aprilTaskAllowed")]
    [InlineData("f", "aprilTaskNotActive")]
    [InlineData("af", "aprilTaskNotActiveSeveral")]
    [InlineData("-", "aprilTaskNotFound")]
    [InlineData("a-", "aprilTaskNotFoundSeveral")]
    [InlineData("f-", "aprilTaskNotFoundSeveral")]
    public void A_card_tells_what_is_missing_before_the_tricks_are_on(string tricks, string key) =>
        Assert.Equal(key, AprilChallengeInfoPanel.DescriptionOf([.. tricks.Select(static trick => (trick != '-', trick == 'a'))]));
}
