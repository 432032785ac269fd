using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

public class WordFilterTests
{
    [Theory]
    [InlineData("what the fuck is that", "what the *** is that")]
    [InlineData("shit shit shit", " *** *** *** ")]
    [InlineData("F.U.C.K", " *** ")]
    [InlineData("ты x.у.й!", "ты *** ")]
    [InlineData("İBNE, ё.б.а.н.ы.й", " ***  *** ")]
    [InlineData("a classic command", "a classic command")]
    [InlineData("моя команда", "моя команда")]
    public void Rude_words_are_masked_also_when_they_are_disguised(string text, string masked) =>
        Assert.Equal(masked, ObsceneWordsFilter.GetFilteredString(text));

    [Theory]
    [InlineData("motherfuckers bitches whores retarded shitty assholes")]
    [InlineData("Arschlöcher Wichser verfickter SCHEISSE Hurensöhne Schlampen")]
    [InlineData("orospular amcıklar yarrağı siktim ibneler")]
    [InlineData("пиздой хуёвый хуево ебёт ебала заебали мудаки сукой шлюхами долбоёбы пидорасам ёбаного")]
    public void Rude_words_are_masked_in_their_usual_forms(string words) =>
        Assert.All(words.Split(' '), static word => Assert.Equal(" *** ", ObsceneWordsFilter.GetFilteredString(word)));

    [Theory]
    [InlineData("fuckers united", false)]
    [InlineData("клуб долбоебов", false)]
    [InlineData("сука", false)]
    [InlineData("без колебаний", true)]
    [InlineData("употреблять кофе", true)]
    [InlineData("два барсука и рубля нет", true)]
    [InlineData("oynayarak wankel eksiktir torpedo", true)]
    public void Names_hold_no_rude_words_but_ordinary_ones_that_contain_them(string name, bool isClean) =>
        Assert.Equal(isClean, ObsceneWordsFilter.GetBoolFiltered(name));
}
