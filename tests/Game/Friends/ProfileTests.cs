using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Friends;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Friends;

/// <summary>Profiles come from the server, which may be away.</summary>
public sealed class ProfileTests : SignInWorld
{
    [Fact]
    public void A_profile_that_can_not_be_read_says_so_and_is_there_with_the_next_try()
    {
        LocalizationService.Instance.Localization = "English";
        SignIn();
        var here = OnlineServices.Backend;
        using var nowhere = new BackendClient(new Uri("https://127.0.0.1:1"));
        OnlineServices.Backend = nowhere;
        var page = ProfilePage.Make().Fill();
        Canvas.Create("Screen").Holds(page);
        page.Show(Identity);
        PlayUntil(static () => Eyes.See("The server does not answer"));
        Assert.False(Eyes.See("Career level"));

        OnlineServices.Backend = here;
        Scenes.Find("Try again", hidden: false)!.Get<Button>()!.Click();
        PlayUntil(static () => Eyes.See("Career level"));
        Assert.False(Eyes.See("The server does not answer"));
    }

    private static string Identity => Orvo.Game.Data.Identity.Now.Id!;
}
