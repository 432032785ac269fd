using System.Text.Json;
using Orvo.Online.Backend;

namespace Orvo.Tests.Online.Backend;

/// <summary>What the game has in place of an advertiser and of an analytics service.</summary>
public class StandInTests
{
    [Fact]
    public async Task An_advert_pays_only_when_it_is_watched_to_its_end()
    {
        var adverts = new Adverts();
        Advert? shown = null;
        adverts.Showing += advert => shown = advert;
        var loaded = 0;
        adverts.Loaded.Add(() => loaded++);

        var closed = adverts.ShowRewarded("silverAfterRace");
        Assert.Equal("silverAfterRace", shown!.Placement);
        Assert.False(adverts.IsRewardedReady);
        Assert.False(await adverts.ShowInterstitial());
        shown.Close();
        Assert.False(await closed);

        Assert.Equal((true, 1), (adverts.IsRewardedReady, loaded));
        Assert.True(await adverts.ShowRewarded("changeOil"));
    }

    [Fact]
    public void Events_and_revenue_become_lines_of_json()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-events").FullName;
        try
        {
            var log = new EventLog(folder);
            log.Report("BuyCar", """{"car":"TOKARI_SARN"}""");
            log.Report("Broken", "{");
            log.ReportRevenue(2.99, "USD");
            var lines = File.ReadAllLines(Path.Combine(folder, "events.jsonl")).Select(line => JsonDocument.Parse(line).RootElement).ToArray();
            Assert.Equal(["BuyCar", "Broken", "revenue"], lines.Select(line => line.GetProperty("name").GetString()));
            Assert.Equal("TOKARI_SARN", lines[0].GetProperty("parameters").GetProperty("car").GetString());
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(folder, "events.jsonl")));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
