/*
 * Builds a winter scene and, separately from it, samples of the snowfall messages. Build places
 * the sky, floor and camera and adds two components, which create the presents and Santa
 * themselves and take their timing from Clock.Time. The message samples each put a panel into a
 * match HUD and bring it into one state.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.World.Seasonal;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>Presents in all wrappings, two still in the air, and Santa driving past them.</summary>
[Scene("WinterThings", Furniture.None)]
public static class WinterThings
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = LabOptions.Sky == "night" ? SkyLook.AtNight : SkyLook.Day;
        Stagecraft.Floor(null, 300, Vector3.Zero);
        new SceneObject("Presents").Add<Waiting>();
        new SceneObject("Santa").Add<Passing>();
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 50;
        camera.Transform.Position = new Vector3(9, 4.4f, -13);
        camera.Transform.LookAt(new Vector3(0, 1.8f, 2));
    }

    /// <summary>Four presents that have long lain on the ground, and two that hang in the air.</summary>
    private sealed class Waiting : Component
    {
        protected override void OnStart()
        {
            var common = EventActivitiesConfig.Instance.snowFallCommonConfig;
            // Distance divided by speed gives the seconds that a fall takes: 30 at a speed of 5
            // would be 6.
            var seconds = common.SkySpawnOffset / common.FromSkyMoveSpeed;
            for (var i = 0; i < 6; i++)
            {
                var isFalling = i >= 4;
                var present = new SceneObject("Present", Object);
                // The four on the ground stand in front, from x -7.5 to 0.3; the falling two are
                // further back, at -4 and 1.
                present.Transform.Position = new Vector3(isFalling ? i * 5 - 24 : i * 2.6f - 7.5f, 0, isFalling ? 10 : -3);
                // Presents 4 and 5 are 0.96 and 0.975 of the way through their fall, so both hang
                // just above the ground. An age of 60 seconds is meant to put the landing of the
                // others well into the past.
                var (age, start) = (isFalling ? seconds * (0.9f + 0.015f * i) : 60, Clock.Time);
                // For those in the air time stands still.
                present.Add<SnowFallGift>(gift => (gift.Common, gift.Now) = (common, () => isFalling ? start : Clock.Time)).Fall(start - age, i);
            }
        }
    }

    /// <summary>Santa on the same three seconds of his ride, over and over.</summary>
    private sealed class Passing : Component
    {
        private readonly SantaRide ride = new([new CurvePath { curvePoints = [new(-30, 0, 5), new(6, 0, 5), new(6, 0, 40)] }], [new(-40, 0, 5)], new SantaArrivalEventActivityConfig(), 1);
        private Santa santa = null!;

        protected override void OnWake() => santa = new SceneObject("Santa", Object).Add<Santa>();
        /// <summary>
        /// Show is given a time on the ride, not a step, so it can jump back: the time runs from 11
        /// up to 14, then starts again.
        /// </summary>
        protected override void OnFrame() => santa.Show(ride, 11 + (float)(Clock.Time % 3));
    }
}

/// <summary>The messages about the snowfall.</summary>
internal static class SnowfallSamples
{
    [Sample("Snowfall.Soon")]
    private static Component Soon() => Shown(static panel => panel.UpdateRemain(9, isStarted: false));

    [Sample("Snowfall.Started")]
    private static Component Started() => Shown(static panel =>
    {
        // The panel hears first that the activity runs, then the announcement of its start.
        panel.UpdateRemain(60, isStarted: true);
        panel.OnActivityStarted();
    });

    [Sample("Snowfall.Santa")]
    private static Component Santa() => Shown(static panel => panel.OnActivityStarted(withSanta: true));

    [Sample("Snowfall.Ended")]
    private static Component Ended() => Shown(static panel => panel.OnActivityEnded());

    [Sample("Snowfall.Points")]
    private static Component Points() => MatchSamples.Shown(static hud =>
    {
        // This sample makes the panel itself because it needs the HUD for a second view as well.
        SnowFallPanelView.Make(hud).OnActivityStarted();
        CommonEventActivitiesUIView.Make(hud).NotifySeasonPointsCollected(30, SeasonPointsSource.Gift);
    });

    private static Component Shown(Action<SnowFallPanelView> state) => MatchSamples.Shown(hud => state(SnowFallPanelView.Make(hud)));
}
