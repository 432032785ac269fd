/*
 * Checks the support questions, key counters, video list and training hints by using the real
 * classes and reading what they show or store. Show puts widgets on a canvas and lets the scene
 * play before anything is asserted; after a later change a test plays on again, so that the
 * widgets can follow. The video test needs no canvas: Service takes the place of the network,
 * gives a prepared answer and keeps the query it was asked.
 */
using System.Net;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Shell;

/// <summary>Help, keys, videos and hints beside the garage's screens.</summary>
public sealed class SidePanelTests : FreshGame
{
    /// <summary>
    /// The assertions compare English texts. xUnit makes a new instance for each test case, so the
    /// language is set before every one.
    /// </summary>
    public SidePanelTests() => LocalizationService.Instance.Localization = "English";

    [Fact]
    public void The_chosen_question_shows_its_answer_and_offers_to_write_only_where_that_helps()
    {
        OrvoSettings.Instance.supportAddress = "help@orvo.example";
        Show(CustomerSupportMenu.Make());
        Assert.True(Eyes.See("Check your network"));
        // An address is set at this point, so the button is missing because of the question that
        // is open, not for want of an address.
        Assert.Null(Scenes.Find("helpButton", hidden: false));
        Scenes.Find("supportPurchase", hidden: false)!.Get<Toggle>()!.Value = true;
        Play(2);
        Assert.True(Eyes.See("Restart the game: purchases arrive") && Eyes.See("Write to us"));

        // Without an address for support, players are not asked to write.
        OrvoSettings.Instance.supportAddress = "";
        Scenes.Find("supportProgress", hidden: false)!.Get<Toggle>()!.Value = true;
        Play(2);
        Assert.False(Eyes.See("Write to us"));
    }

    [Theory]
    [InlineData(0, 0, "Get parts", "", "")]
    [InlineData(0, 2, "Open a chest for free", "", "2")]
    [InlineData(3, 1, "Open a chest for free", "3", "1")]
    public void Keys_are_shown_while_there_are_some(int rare, int legendary, string text, string rareText, string legendaryText)
    {
        Show(AvailableChestsButton.Make(), AvailableKeysUI.Make());
        (Purse.Now.RareKeys, Purse.Now.LegendaryKeys) = (rare, legendary);
        // The widgets are already on screen, so Tell comes after both counts are set and they read
        // the new pair.
        Purse.Now.Tell();
        Assert.Equal((text, rareText, legendaryText), (Read("chestsText"), Read("rareKeys"), Read("legendaryKeys")));
        Assert.Equal(rare + legendary > 0, Scenes.Find("Badge", hidden: false) is not null);

        // A label that is not visible and one that is blank both read as "", so an expected ""
        // accepts either.
        static string Read(string name) => Scenes.Find(name, hidden: false)?.Get<Label>()!.Read.Trim() ?? "";
    }

    [Fact]
    public async Task Videos_are_read_from_the_services_answer_and_incomplete_entries_are_left_out()
    {
        var service = new Service();
        var list = new VideoList(new HttpClient(service));
        OrvoSettings.Instance.videoDataAddress = "https://videos.example";
        try
        {
            // Only the first entry is whole. The second has a text where an object belongs and the
            // third is a bare number; both must be skipped without losing the first.
            service.Answer = """{"items":[{"snippet":{"title":"Night run","channelTitle":"Orvo","resourceId":{"videoId":"a1"},"thumbnails":{"high":{"url":"https://p.example/1"}}}},{"snippet":"?"},7]}""";
            Assert.Equal([new YoutubeVideo("a1", "Night run", "Orvo", "https://p.example/1")], await list.GetPlaylistItems("P&x", 5));
            // Unescaped, the & in "P&x" would end the playlistId and begin another parameter.
            Assert.Contains("playlistId=P%26x&maxResults=5", service.Asked);
            service.Answer = "{}";
            Assert.Empty(await list.GetPlaylistItems("P", 5));
        }
        finally
        {
            // Runs even when an assertion fails, so that the address does not stay in the shared
            // settings.
            OrvoSettings.Instance.videoDataAddress = "";
        }
    }

    [Fact]
    public void The_switches_of_a_new_room_are_explained_a_few_times()
    {
        AnimationManager.Create();
        var collision = Kit.Toggle("Collisions");
        Show(collision);
        var hints = collision.Object.Add<TrainingBlocking>(made => (made.Collision, made.Premium) = (collision, collision));
        // Hint 1 is about collisions, and comes only while this switch is on, which turns them off.
        hints.ShowTrainingNotification(1);
        Assert.Equal(0, Store.Main.GetInt("trainingCollision"));
        collision.Value = true;
        // Five calls leave the count at 3: a hint stops counting there, while the call made with
        // the switch off left it at 0.
        for (var i = 0; i < 5; i++) hints.ShowTrainingNotification(1);
        Assert.Equal(3, Store.Main.GetInt("trainingCollision"));
        Play(2);
        Assert.True(Eyes.See("Cars in this room drive through each other"));
    }

    private static void Show(params Component[] widgets)
    {
        Canvas.Create("canvas").Holds(widgets);
        Play(3);
    }

    private sealed class Service : HttpMessageHandler
    {
        public string Answer { get; set; } = "";
        public string Asked { get; private set; } = "";

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
        {
            Asked = request.RequestUri!.Query;
            return Task.FromResult(new HttpResponseMessage(HttpStatusCode.OK) { Content = new StringContent(Answer) });
        }
    }
}
