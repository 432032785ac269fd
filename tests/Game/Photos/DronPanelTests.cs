/*
 * Checks how the photographer's panel steers the showroom: its slider turns the podium of
 * CarManager, and its toggles change the current EffectVolume. Each test begins with the panel on
 * a canvas for two frames. Switching the panel's object off and on stands for the player leaving
 * and returning.
 */
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Photos;

namespace Orvo.Tests.Game.Photos;

/// <summary>The showroom's podium and picture, in the hands of a photographer.</summary>
public sealed class DronPanelTests : FreshGame
{
    private readonly CarManager cars;
    private readonly DronPanel panel;

    public DronPanelTests()
    {
        cars = new SceneObject("Cars").Add<CarManager>();
        panel = Kit.New<DronPanel>("Panel");
        Canvas.Create("Garage").Holds(panel);
        Play(2);
    }

    [Fact]
    public void The_podium_turns_alike_at_every_frame_rate_and_rests_near_the_middle()
    {
        panel.OnRotationSliderValueChanged(0.5f);
        // Half the slider's way turns 30 degrees a second. Fifty frames of 0.02 and 25 of 0.04
        // both last one second, so each adds 30.
        Play(50, 0.02);
        Assert.Equal(30, cars.PodiumHeading, 0.1f);
        Play(25, 0.04);
        Assert.Equal(60, cars.PodiumHeading, 0.1f);
        // So small a value lies within the slider's resting zone, and the heading stays at 60.
        panel.OnRotationSliderValueChanged(-0.05f);
        Play(50);
        Assert.Equal(60, cars.PodiumHeading, 0.1f);
    }

    [Fact]
    public void The_podium_turns_back_after_the_player_leaves_but_stops_when_he_returns()
    {
        panel.OnRotationSliderValueChanged(1);
        PlaySeconds(2);
        panel.Object.Active = false;
        PlaySeconds(1);
        panel.Object.Active = true;
        var halfway = cars.PodiumHeading;
        // The bounds show that the podium is on its way back but has not arrived.
        Assert.InRange(halfway, 1, 119);
        PlaySeconds(2);
        // Compared without tolerance: neither the way back nor the old slider value may move the
        // podium now.
        Assert.Equal(halfway, cars.PodiumHeading);
        panel.Object.Active = false;
        PlaySeconds(2.1);
        Assert.Equal(0, cars.PodiumHeading);
    }

    [Fact]
    public void Leaving_brings_the_usual_picture_back_and_each_visit_begins_with_it()
    {
        var lens = panel.Object.GetInChildren<Toggle>().First(static toggle => toggle.Object.Name == "Depth of field");
        lens.Value = true;
        panel.HideAllUI();
        // Hiding the controls keeps the effect, unlike leaving the panel.
        Assert.True(EffectVolume.Current.DepthOfField.IsOn);
        panel.Object.Active = false;
        Assert.False(EffectVolume.Current.DepthOfField.IsOn);
        panel.Object.Active = true;
        Assert.Equal((false, false, false), (EffectVolume.Current.DepthOfField.IsOn, lens.Value, panel.IsHidden));
    }
}
