/*
 * Checks how records are written as JSON and read back, how long texts are packed, and how
 * movements and game settings behave as data. Records are written by JsonMediator and read by
 * ContractJson, so a round trip holds only while the two agree on names, enums and number forms.
 * Compressor puts a length before the packed bytes and wraps both in Base64, which lets the tests
 * forge that length.
 */
using System.Text;
using Orvo.Contract;
using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

public class JsonTests
{
    private class Stored
    {
        public GameType mode = GameType.FreeRoam;
        public TRSDelta way = new(new TRS(new Vector3(1, 2, 3), Quaternion.Identity), new TRS(), 2);
        public RangeFloat range = new(2, 6, 0.25f);
        public string? note = null;
    }

    [Fact]
    public void A_record_comes_back_as_it_was()
    {
        var record = new Stored();
        // The infinite slope is the hard case, since JSON has no number for infinity, and it must
        // still come back equal.
        record.way.positionCurve = new Curve(new CurveKey(0, 0, 1, float.PositiveInfinity), new CurveKey(2, 5, -1, 0.5f)) { After = Wrap.PingPong };

        var text = JsonMediator.SerializeObject(record);
        var back = ContractJson.Read<Stored>(text)!;

        // Enums travel by name, and a null field is written out rather than left away.
        Assert.Contains("\"mode\":\"FreeRoam\"", text);
        Assert.Contains("\"note\":null", text);
        Assert.Equal(record.way.start.position, back.way.start.position);
        Assert.Equal(2, back.way.duration);
        // A quarter of the way from 2 to 6 is 2 + 0.25 * 4 = 3.
        Assert.Equal(3, back.range.GetValue(back.range.Percentage));
        Assert.Equal(record.way.positionCurve.Keys, back.way.positionCurve.Keys);
        Assert.Equal(Wrap.PingPong, back.way.positionCurve.After);
    }

    [Fact]
    public void No_text_gives_the_default()
    {
        Assert.Equal(0, ContractJson.Read<int>(null));
        Assert.Null(ContractJson.Read<Stored>(null));
        Assert.Equal(default, ContractJson.Read<Vector3Serializable>(null));
    }

    [Fact]
    public void Long_texts_travel_packed()
    {
        var packed = Convert.FromBase64String(Compressor.Compress("{}"));
        // The length of the text comes first, in four bytes.
        Assert.Equal([2, 0, 0, 0], packed[..4]);

        var names = string.Concat(Enumerable.Range(0, 3000).Select(i => $"Игрок {i}"));
        Assert.Equal(names, Compressor.Decompress(Compressor.Compress(names)));
    }

    [Fact]
    public void A_packed_text_that_lies_about_its_length_is_refused()
    {
        var packed = Convert.FromBase64String(Compressor.Compress(new string('a', 100_000)));
        foreach (var claimed in new[] { 10, 200_000, -1, int.MaxValue })
        {
            // Only the first four bytes are overwritten. The true length is 100,000, so the claims
            // are in turn too small, too large, negative and enormous, while the packed data
            // itself stays intact.
            BitConverter.TryWriteBytes(packed, claimed);
            Assert.Throws<InvalidDataException>(() => Compressor.Decompress(Convert.ToBase64String(packed)));
        }
        // Three bytes cannot even hold the length. The text on the next line fails earlier,
        // because braces are not Base64.
        Assert.Throws<InvalidDataException>(() => Compressor.Decompress(Convert.ToBase64String(Encoding.UTF8.GetBytes("abc"))));
        Assert.Throws<FormatException>(() => Compressor.Decompress("{}"));
    }

    [Fact]
    public void A_movement_does_not_follow_the_poses_it_was_made_from()
    {
        var pose = new TRS(new Vector3(1, 0, 0), Quaternion.Identity);
        var movement = new TRSDelta(pose);
        pose.position = new Vector3(9, 9, 9);
        // The start is changed as well, because start, end and initialTRS must not share one pose
        // among themselves either.
        movement.start.position = new Vector3(5, 5, 5);
        Assert.Equal(new Vector3Serializable(1, 0, 0), movement.end.position);
        Assert.Equal(new Vector3Serializable(1, 0, 0), movement.initialTRS.position);
    }

    [Fact]
    public void Player_limits_are_read_as_text_or_number_and_written_as_text()
    {
        var settings = ContractJson.Read<GameTypeSettings>("""{"t":"Drift","minP":"0","maxP":6,"extra":1}""")!;
        // Merging only fills gaps: the minimum of 0 gives way to 2, the maximum of 6 stands
        // against 8, and the missing maps are taken over. The unknown "extra" is dropped on
        // reading.
        settings.Merge(new GameTypeSettings { minPlayersCount = 2, maxPlayersCount = 8, maps = [Maps.Detroit, Maps.Tokyo] });
        Assert.Equal("""{"t":"Drift","minP":"2","maxP":"6","m":["Detroit","Tokyo"]}""", JsonMediator.SerializeObject(settings));
    }
}
