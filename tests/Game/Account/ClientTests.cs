/*
 * Loads a scene that creates a PlayfabController twice, and checks that the first controller stays
 * the static instance and the only one to be found.
 */
using Orvo.Game.Account;

namespace Orvo.Tests.Game.Account;

public class ClientTests : FreshGame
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
}
