using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

public class WordFilterTests
{
    [Theory]
    [InlineData("what the fuck is that", "what the *** is that")]
    [InlineData("shit shit shit", " *** *** *** ")]
    [InlineData("F.U.C.K", " *** ")]
    [InlineData("ты x.у.й!", "ты *** ")]
    [InlineData("a classic command", "a classic command")]
    [InlineData("моя команда", "моя команда")]
    public void Rude_words_are_masked_also_when_they_are_disguised(string text, string masked) =>
        Assert.Equal(masked, ObsceneWordsFilter.GetFilteredString(text));
}
