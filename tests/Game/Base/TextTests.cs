/*
 * Checks the way of a text from table to screen: CSVReader splits the cells, LocalizationService
 * looks up keys in the chosen language, Agree picks the word form that fits a number, and
 * UILocalizationKeys fills a pattern on a label. Tests that need known texts load small tables of
 * their own and then choose the language.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

public class TextTests : FreshGame
{
    private static List<CSVRow> Read(string table)
    {
        var reader = new CSVReader(table);
        var rows = new List<CSVRow>();
        while (reader.ReadRow() is { } row) rows.Add(row);
        return rows;
    }

    /// <summary>
    /// Quoted cells keep commas and line breaks, and a doubled quote stands for one. A backslash
    /// followed by n becomes a line break, and blank lines yield no row. A trailing comma adds no
    /// cell, whereas a quoted empty cell at the end does count.
    /// </summary>
    [Theory]
    [InlineData("a,\"one, two\",three", "a|one, two|three")]
    [InlineData("a,\"say \"\"hi\"\"\"", "a|say \"hi\"")]
    [InlineData("a,\"two\r\nlines\",b", "a|two\nlines|b")]
    [InlineData("a,two\\nlines,,b,", "a|two\nlines||b")]
    [InlineData("\n\n\ta,b\r\n\r\n", "a|b")]
    [InlineData("a,\"\"", "a|")]
    public void Cells_are_read_as_translators_write_them(string line, string cells) =>
        Assert.Equal(cells, string.Join('|', Assert.Single(Read(line))));

    /// <summary>
    /// With two forms only 1 takes the first, so 21 gets "races". With three forms 21 takes the
    /// first, 1 022 and the fraction 3,1 the second, 11 and 112 the third. Only the number before
    /// the brackets counts, not a later one such as the 50.
    /// </summary>
    [Theory]
    [InlineData("Win 1 [race|races]", "Win 1 race")]
    [InlineData("Win 21 [race|races]", "Win 21 races")]
    [InlineData("Ещё 1 [день|дня|дней] за 50", "Ещё 1 день за 50")]
    [InlineData("Набрать 1 022 [очко|очка|очков] дрифта", "Набрать 1 022 очка дрифта")]
    [InlineData("3,1 [миля|мили|миль], 1.5 [hour|hours]", "3,1 мили, 1.5 hours")]
    [InlineData("11 [раз|раза|раз], 21 [день|дня|дней], 112 [день|дня|дней]", "11 раз, 21 день, 112 дней")]
    public void Words_agree_with_the_number_before_them(string text, string read) => Assert.Equal(read, text.Agree());

    [Fact]
    public void Texts_follow_the_language()
    {
        var texts = LocalizationService.Instance;
        // In the tables ^# stands for a comma.
        texts.LoadTable("caption,Russian,English\nhello,Привет^# {NAME},Hello^# {NAME}\nshort,Коротко\nlonely");
        texts.Localization = "Russian";
        var heard = 0;
        texts.OnChangeLocalization.Add(() => heard++);

        texts.Localization = "English";
        Assert.Equal("Hello, Ann", texts.GetTextWithArgument("hello", "{NAME}", "Ann"));
        // The row exists but lacks its English cell, which gives an empty text and not the error
        // text.
        Assert.Equal("", texts.GetTextByKey("short"));
        texts.Localization = "Russian";
        texts.Localization = "Russian";
        Assert.Equal("Привет, {NAME}", texts.GetTextByKey("hello"));
        Assert.Equal("Hello, {NAME}", texts.GetOnlyEnglishTextByKey("hello"));
        // Choosing Russian a second time changes nothing and is not announced, so three
        // assignments are heard twice.
        Assert.Equal(2, heard);

        // The header can be asked for under "KEY" even though its first cell reads "caption" here.
        Assert.Equal(["Russian", "English"], texts.GetValuesByKey("KEY")!);
        // The expected report must be announced before the call that causes it. A key without a
        // single translation counts as missing.
        Expect("lonely");
        Assert.Equal("[ERROR KEY: lonely]", texts.GetTextByKey("lonely"));
        Expect("without a key");
        Assert.Equal("[EMPTY]", texts.GetTextByKey(""));
        // A placeholder without its value is refused, as is a table whose header names no
        // language.
        Assert.Throws<ArgumentException>(() => texts.GetTextWithArgument("hello", "{NAME}"));
        Assert.Throws<InvalidDataException>(() => texts.LoadTable("KEY\nhello"));
    }

    [Fact]
    public void Tables_add_up_but_never_say_the_same_thing_twice()
    {
        var texts = LocalizationService.Instance;
        texts.LoadTable("KEY,Russian,English\ncar,Машина,Car", "KEY,Russian,English\nclan,Клан,Clan");
        texts.Localization = "English";
        Assert.Equal(("Car", "Clan"), (texts.GetTextByKey("car"), texts.GetTextByKey("clan")));
        var doubled = Assert.Throws<InvalidDataException>(() => texts.LoadTable("KEY,Russian,English\ncar,Машина,Car", "KEY,Russian,English\ncar,Тачка,Car"));
        Assert.Contains("car", doubled.Message);
        // The keys do not clash here, but the languages stand in another order, which would put
        // translations under the wrong language.
        Assert.Throws<InvalidDataException>(() => texts.LoadTable("KEY,Russian,English\ncar,Машина,Car", "KEY,English,Russian\nclan,Clan,Клан"));
    }

    [Fact]
    public void A_language_that_the_table_lacks_starts_in_English()
    {
        // The choice is stored before the service is asked for, and is deleted even when an
        // assertion fails, so that it cannot reach other tests.
        Store.Main.Set("localization", "Klingon");
        try
        {
            Assert.Equal("English", LocalizationService.Instance.Localization);
            Assert.DoesNotContain("ERROR", LocalizationService.Instance.GetTextByKey("wait"));
        }
        finally
        {
            Store.Main.Delete("localization");
        }
    }

    [Fact]
    public void Patterns_are_filled()
    {
        LocalizationService.Instance.LoadTable("KEY,Russian,English\none,Один,One\ntwo,Два,Two");
        LocalizationService.Instance.Localization = "English";
        // The pattern and its keys are set in the callback, so they are there when the component
        // first fills the label. {0} is "one" and {1} is "two", and a placeholder may be used
        // twice.
        var pattern = new SceneObject("pattern")
            .Add<Label>().Object.Add<UILocalizationKeys>(made => (made.Key, made.Keys) = ("{1} - {0}, {1}", ["one", "two"]));
        Assert.Equal("Two - One, Two", pattern.Object.Get<Label>()!.Text);
        LocalizationService.Instance.Localization = "Russian";
        // The label is filled anew by the change of language alone.
        Assert.Equal("Два - Один, Два", pattern.Object.Get<Label>()!.Text);
    }
}
