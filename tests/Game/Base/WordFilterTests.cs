/*
 * Checks both sides of the word filter: rude words must be caught in their disguises and inflected
 * forms, and ordinary words that merely contain the same letters must pass. GetFilteredString
 * returns the text with masks in place of rude words, while GetBoolFiltered returns true for a
 * name that holds none. A change to the filter that catches more has to be weighed against the
 * harmless lists, and one that lets more through against the rude ones.
 */
using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

public class WordFilterTests
{
    /// <summary>
    /// The mask brings its own spaces, so a text that consists of one rude word comes back with a
    /// space at each end. Dots between letters do not hide a word, and punctuation right behind it
    /// disappears into the mask. Text without a hit returns unchanged.
    /// </summary>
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

    /// <summary>
    /// Each word is filtered alone and must come back as the bare mask, so an ending left standing
    /// behind it fails the test.
    /// </summary>
    [Theory]
    [InlineData("motherfuckers bitches whores retarded shitty assholes")]
    [InlineData("Arschlöcher Wichser verfickter SCHEISSE Hurensöhne Schlampen")]
    [InlineData("orospular amcıklar yarrağı siktim ibneler")]
    [InlineData("пиздой хуёвый хуево ебёт ебала заебали мудаки сукой шлюхами долбоёбы пидорасам ёбаного")]
    public void Rude_words_are_masked_in_their_usual_forms(string words) =>
        Assert.All(words.Split(' '), static word => Assert.Equal(" *** ", ObsceneWordsFilter.GetFilteredString(word)));

    /// <summary>
    /// The expected value is true for a clean name. The third name is refused as a word of its own,
    /// yet its four letters also close a word in the sixth, which passes: where a word begins
    /// matters, not only its letters.
    /// </summary>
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

    /// <summary>What players call themselves and say to each other, one a line.</summary>
    private const string Harmless = """
        LuckyStar SkySurfer RockySpeed SkyScraper FunkySoul SmokySam RiskyStart CheekyStranger MilkyShake Whiskys KingAvatar
        Nigar Kepa TreeHugger Hancock Dickens Essex Scunthorpe Matsushita Sussex Middlesex Penistone SmashIt CrashIt PushIt Cockpit Peacock Shuttlecock
        Assassin Classic Bassist Grasshopper Passat Compass Cumulus Document Cucumber Circumflex Basement Analyst Canal Snigger
        Rapeseed Grape Drape Scrape Therapist Torpedo Speedo Nazir Fickle Trafficker Wanka Swank Kikelomo Arsenal Yamashita Kinoshita Yoshito
        Harshit Akshit Ishita Lakshita Rishit Somporn Siriporn Pornchai Dildora Slutsky RabbitChaser OrbitChampion SushiTurbo VaporNova SandwichStar
        CashItem OpenIsland ToroSpurs НашЕбург Вагинов
        there is a bar in Tokyo
        it's past ten, put a bag in
        go ok
        go okay, I am ready
        who're you?
        my pen is out of ink
        the bulls hit the wall
        the horses hit the road
        it's hit the fence
        a pig or a gap in the wall?
        gang on the left, rob no one
        run or pun, the sun doses
        I rang on time, he rang one of us
        mine but not yours
        such ideas, my duly earned medal
        has pale paint, his pal too
        nut ten is loose, go tune it
        take the van, the gate is open
        let's race to the beach and back
        nice drift! one more?
        анна олеговна сидит за рулём
        скипидар и лапидарный слог
        без колебаний употреблять кофе
        я уже за лупой сходил
        кто го вне города?
        застрахуй машину и не психуй
        рубля нет, сабля есть
        потреблять, оскорблять, колебаться
        барсука видел, а рысь нет
        у нас рассвет, едем на пляж
        команда собирается у моста
        подстрахуй меня на повороте
        ехать или стоять, вот вопрос
        небольшой пенсионный фонд
        """;

    [Fact]
    public void Ordinary_names_and_talk_pass()
    {
        string[] lines = [.. Harmless.Split('\n')];
        // Single words are tried as well as whole lines, since a word may pass in its sentence and
        // be caught when it stands alone.
        string[] names = [.. lines.SelectMany(static line => line.Split(' '))];
        Assert.All(names.Concat(lines), static text => Assert.Equal(text, ObsceneWordsFilter.GetFilteredString(text)));
        // In lower case the capitals no longer show where a part begins: "SmashIt" becomes
        // "smashit" and must still pass.
        Assert.All(names, static name => Assert.True(ObsceneWordsFilter.GetBoolFiltered(name.ToLowerInvariant()), name));
    }

    /// <summary>
    /// These are the counterparts to the harmless list: "iamporn" must be refused although
    /// "Somporn" passes, so an exception made for a name must not open the way for its ending in
    /// general.
    /// </summary>
    [Fact]
    public void Rude_names_that_resemble_harmless_ones_are_refused() => Assert.All(
        "holyshit takeashit ishitonyou eatyashit forbitches mybitch iloveporn iamporn thaiporn bigdildo whoremonger nopenis slutskank наебал".Split(' '),
        static name => Assert.False(ObsceneWordsFilter.GetBoolFiltered(name), name));

    /// <summary>
    /// The tables are read as raw lines, so keys and headers are filtered together with the
    /// translations. One masked word changes the line and fails the comparison.
    /// </summary>
    [Fact]
    public void Nothing_that_the_game_itself_says_is_masked() => Assert.All(
        Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "texts"), "*.csv").SelectMany(File.ReadLines),
        static line => Assert.Equal(line, ObsceneWordsFilter.GetFilteredString(line)));
}
