/*
 * Loads one scene while another is still shown, and checks that the old one stays active until the
 * new one is complete or has failed. The constructor registers both scenes and starts in the
 * garage, and the tests play frames to move a change forward.
 */
using Orvo.Game.Shell;

namespace Orvo.Tests.Game.Shell;

/// <summary>A change of scene without a loading screen.</summary>
public sealed class InPlaceSceneLoaderTests : FreshGame
{
    public InPlaceSceneLoaderTests()
    {
        Scenes.Register("Garage", static () => { });
        Scenes.Register("Wheel", Pieces);
        Scenes.Load("Garage");

        static IEnumerable Pieces()
        {
            // Each piece reports the share done, from 0.2 to 1, so the load spreads over several
            // frames and can be watched half finished.
            for (var part = 1; part <= 5; part++) yield return part / 5f;
        }
    }

    [Fact]
    public async Task The_old_scene_stays_until_the_new_one_is_whole_and_only_one_change_runs()
    {
        var change = InPlaceSceneLoader.Load("Wheel");
        Play(3);
        Assert.Equal(("Garage", "Garage"), (InPlaceSceneLoader.SourceSceneName, Scenes.Active.Name));
        // A second change is refused at once with false, and the first goes on undisturbed.
        Assert.False(await InPlaceSceneLoader.Load("Garage"));
        Play(20);
        Assert.Equal((true, "Wheel", false), (change.IsCompleted, Scenes.Active.Name, InPlaceSceneLoader.IsLoading));
        Assert.True(await change);
    }

    [Fact]
    public async Task A_scene_that_cannot_be_made_leaves_everything_as_it_was()
    {
        // The expected error is announced before the call that causes it.
        Expect("Scene 'Nowhere' failed to start loading.");
        Assert.False(await InPlaceSceneLoader.Load("Nowhere"));
        Expect("the lamp is missing");
        Scenes.Register("Broken", static IEnumerable () => throw new InvalidOperationException("the lamp is missing"));
        var broken = InPlaceSceneLoader.Load("Broken");
        Play(20);
        Assert.Equal((true, "Garage", false), (broken.IsCompleted, Scenes.Active.Name, InPlaceSceneLoader.IsLoading));
        Assert.False(await broken);
    }
}
