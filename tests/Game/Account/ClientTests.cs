using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Account;

public class ClientTests : World
{
    [Fact]
    public void One_client_serves_the_whole_run()
    {
        Scenes.Register("Next", static () => new SceneObject("Backend").Add<PlayfabController>());
        Scenes.Load("Next");
        var first = PlayfabController.instance;
        Scenes.Load("Next");
        Assert.NotNull(first);
        Assert.Same(first, PlayfabController.instance);
        Assert.Same(first, Assert.Single(Scenes.All<PlayfabController>()));
    }

    [Theory]
    [InlineData("RUB", "DE", true)]
    [InlineData("EUR", "RU", false)]
    [InlineData("", "RU", true)]
    [InlineData(null, "RU", true)]
    [InlineData(null, "DE", false)]
    public void The_money_of_the_shop_tells_more_than_where_the_player_was(string? currency, string country, bool isRussian)
    {
        Current<IStoreFront>.It = new Shop(currency);
        Identity.Now.Profile = new PlayerProfile { Locations = [new PlayerLocation(country)] };
        Assert.Equal(isRussian, PlayfabController.UserFromRussia());
    }

    private sealed record Shop(string? CurrencyCode) : IStoreFront;
}
