/*
 * Plays a whole season end against a real server that runs in a temporary folder with its own copy
 * of the tables. The constructor copies and shortens the tables, starts that server and points
 * OnlineServices at it; Dispose undoes this in reverse. The test then lets two seasons end, takes
 * the first reward behind the game's back, and presses the button repeatedly to show that each
 * season pays once.
 */
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Clans.Seasons;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Server;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Clans;

/// <summary>How a clan's season ends, on a server of its own whose seasons last 18 seconds.</summary>
public sealed class SeasonEndTests : SignInWorld
{
    // The silver that a season in the lowest rank brings.
    private const int Reward = 2000;

    private readonly string folder = Directory.CreateTempSubdirectory("orvo-season").FullName;
    private readonly OrvoServer server;

    public SeasonEndTests()
    {
        // The server of the other tests has to start first, with the usual tables.
        Answered(GameServer.Address);
        foreach (var file in (string[])["economy", "cars/list.json", "words/banned.txt", "settings/OrvoDatabase/avatar.json"]) Copy(file);
        // Replace changes nothing and reports nothing when the text is not found, so a new layout
        // of clans.json would leave the long seasons in place and PlayUntil would wait in vain.
        var table = Path.Combine(folder, "economy", "clans.json");
        // Seasons of 18 seconds in place of four weeks, and five points for the first rank.
        File.WriteAllText(table, File.ReadAllText(table).Replace("\"Minutes\": 40320", "\"Minutes\": 0.3").Replace("\"target\": 1000,", "\"target\": 5,"));
        // The variable belongs to the whole process. It is set just before the start and cleared
        // once the server has answered that it is ready, so that nothing started later reads this
        // folder.
        const string Setting = "Backend__Content";
        Environment.SetEnvironmentVariable(Setting, folder);
        server = OrvoServer.Start(Path.Combine(folder, "data"));
        OnlineServices.Address = Task.FromResult(Answered(server.Ready));
        Environment.SetEnvironmentVariable(Setting, null);
        OnlineServices.Backend = new BackendClient(OnlineServices.Address);
    }

    public override void Dispose()
    {
        base.Dispose();
        // The server keeps its data inside the folder, so it has to stop before the folder is
        // deleted. The wait ends after five seconds even if the server has not.
        Task.Run(async () => await server.DisposeAsync()).Wait(TimeSpan.FromSeconds(5));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Each_ended_season_is_announced_in_the_garage_and_paid_once_however_late_and_often_the_player_presses()
    {
        SignIn();
        AnimationManager.Create();
        Canvas.Create("Garage").Holds(Kit.New<SeasonOver>("Season").Fill());
        var services = SocialServices.Now;
        Assert.True(Answered(services.Clan.CreateClan(new("Foxes", "FOX"), new(1, 2, 3), ClanVisibility.Open)).IsSuccess);
        Assert.Null(Scenes.Find("Collect", hidden: true));
        // Forty points pass the lowered target of 5, which is why the season ends in Bronze and
        // brings a reward.
        Assert.Equal(40, Answered(services.Season.AddPoints(40)).Value);

        PlayUntil(static () => Scenes.Find("Collect", hidden: false) is not null);
        var (own, season) = (services.Profile.UserProfile.CurrentValue!, services.Season.CurrentSeason);
        var first = own.LastSeasonResult.Value!;
        Assert.Equal(RankRarity.Bronze, first.Rank.Rarity);
        // He takes his time, and the next season ends, too.
        PlayUntil(() => season.CurrentValue!.Id != first.SeasonId);
        Assert.Equal(10, Answered(services.Season.AddPoints(10)).Value);
        var second = season.CurrentValue!.Id;
        PlayUntil(() => season.CurrentValue!.Id != second);
        Play(20);
        // Two seasons have ended, yet the first result still stands, because an unclaimed result
        // is not pushed out by a newer one.
        Assert.Equal(first.SeasonId, own.LastSeasonResult.Value!.SeasonId);

        var silver = Purse.Now.Silver;
        // The reward is taken by a request whose answer the game never hears.
        Assert.True(Answered(OnlineServices.Backend.Run(SocialFunctions.ClaimSeasonReward, new(first.SeasonId))).IsSuccess);
        // The game still believes the first reward is open and asks for it again. The purse must
        // then hold one Reward more, not two, and the second season's result comes up next.
        Press();
        PlayUntil(() => own.LastSeasonResult.Value!.SeasonId == second && Scenes.Find("Collect", hidden: false) is not null);
        Assert.Equal(silver + Reward, Purse.Now.Silver);
        Press();
        PlayUntil(() => Purse.Now.Silver != silver + Reward);
        Assert.Equal(silver + 2 * Reward, Purse.Now.Silver);

        // Looks for the button anew before each click, since it may be hidden after the first one;
        // then the click is left out.
        static void Press()
        {
            Play(20);
            for (var i = 0; i < 3; i++)
            {
                Scenes.Find("Collect", hidden: false)?.Get<Button>()!.Click();
                Play();
            }
        }
    }

    /// <summary>
    /// Takes a file or a folder, of a folder just the files directly in it, and keeps the path
    /// relative to ContentFolder. File.Copy throws if the target exists, so no path may be listed
    /// twice.
    /// </summary>
    private void Copy(string path)
    {
        var from = Path.Combine(ContentFolder.Path, path);
        foreach (var file in Directory.Exists(from) ? Directory.GetFiles(from) : [from])
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(ContentFolder.Path, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }
}
