using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Lab;

namespace Orvo.Tests.Workshop.Places;

public sealed class FurnishingTests : WholeGame
{
    /// <summary>Wherever a player may be asked or told something, there is somebody to do it.</summary>
    [Theory]
    [InlineData("Old_Garage", typeof(AnimationManager))]
    [InlineData("Gymkhana", typeof(GameAnimationServiceAdapter))]
    [InlineData("Desert", typeof(GameAnimationServiceAdapter))]
    [InlineData("Widgets", typeof(AnimationManager))]
    public void Scenes_have_dialogs_messages_sounds_and_services(string scene, Type messages)
    {
        AllSamples.Register();
        Scenes.Load(scene);
        Loop.Advance(0.02);
        Assert.Equal(
            (true, true, true, true),
            (ConfirmationController.instance is not null, AnimationManager.instance is not null, SoundManager.instance is not null,
                MusicRandom.Instance is not null));
        Assert.IsType(messages, Services.Find<IAnimationService>());
        Assert.NotNull(Services.Find<IAnimationService>());
    }
}
