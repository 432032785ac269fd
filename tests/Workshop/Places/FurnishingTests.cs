/*
 * Loads each of four scenes in a case of its own, lets the loop run one short step, and then
 * checks that the services for dialogs, messages, sounds and music have an instance.
 */
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Lab;

namespace Orvo.Tests.Workshop.Places;

public sealed class FurnishingTests : WholeGame
{
    /// <summary>A player may be asked or told something in any scene.</summary>
    [Theory]
    [InlineData("Old_Garage")]
    [InlineData("Gymkhana")]
    [InlineData("Desert")]
    [InlineData("Widgets")]
    public void Scenes_have_dialogs_messages_and_sounds(string scene)
    {
        AllSamples.Register();
        Scenes.Load(scene);
        Loop.Advance(0.02);
        // Compared as one tuple, so a failure shows at once which of the four is missing.
        Assert.Equal(
            (true, true, true, true),
            (ConfirmationController.instance is not null, AnimationManager.instance is not null, SoundManager.instance is not null,
                MusicRandom.Instance is not null));
    }
}
