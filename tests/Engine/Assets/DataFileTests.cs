/*
 * Feeds mistaken JSON to DataFile.Parse and compares the whole message of the
 * InvalidDataException, which names the file and, where one property is at fault, its line and
 * path.
 */
namespace Orvo.Tests.Engine;

public class DataFileTests
{
    private sealed record Lamp
    {
        public string Name { get; init; } = "";
        public int Height { get; init; }
        public Lamp[] Beside { get; init; } = [];
        /// <summary>
        /// Has no setter, so a file that gives isTall is refused like a misspelt name.
        /// </summary>
        public bool IsTall => Height > 5;
    }

    [Theory]
    [InlineData("{\n\"height\": 4,\n\"hieght\": 5 }", "lamps.json, line 3, hieght: there is no \"hieght\" here.")]
    [InlineData("{ \"beside\": [\n{ \"height\": high }] }", "lamps.json, line 2, beside[0].height: 'h' is an invalid start of a value.")]
    [InlineData("{\n\"isTall\": true }", "lamps.json, line 2, isTall: there is no \"isTall\" here.")]
    [InlineData("null", "lamps.json is empty.")]
    public void A_mistake_in_a_file_is_reported_with_its_line(string text, string told) =>
        Assert.Equal(told, Assert.Throws<InvalidDataException>(() => DataFile.Parse<Lamp>("lamps.json", text)).Message);
}
