/*
 * Lays out gear, speed, temperature and distance as plain figures; the base class writes into
 * whichever labels Design assigns, and only the drift lamp is driven here.
 */
using Orvo.Engine.Ui;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>The pick-up's screen: one figure for the road, three for work.</summary>
public sealed class BrannockDrover : Cluster
{
    private static readonly Color Copper = Color.Hex("#FF9257"), Off = Color.White.WithAlpha(0.16f);

    /// <summary>
    /// Null until Cluster.Build runs Design, so SetDriveMode must not come before that.
    /// </summary>
    private Label driftIcon = null!;

    public override void SetDriveMode(bool isDrift) => driftIcon.Color = isDrift ? Copper : Off;

    /// <summary>
    /// Later entries cover earlier ones, so the screen comes first. Unit words start empty because
    /// ShowUnits fills them on every camera change.
    /// </summary>
    protected override Component[] Design() =>
    [
        Screen(Color.Hex("#17110E"), 22, Color.Hex("#22170F")),
        Screen(Copper, 4, Copper * 0.6f, 10, 300, -120),
        Gear = Number(210, -320, 22, Copper, "N"), Word("GEAR", 30, -320, -112),
        Speed = Number(230, 130, 44), SpeedUnits = Word("", 40, 390, -16, Copper),
        Temperature = Number(60, 0, -138), Word("°C", 28, 62, -130, Copper),
        Distance = Number(60, 220, -138), DistanceUnits = Word("", 28, 330, -130, Copper),
        driftIcon = Lamp(Icon.Turn, 430, -132, Off, 62),
    ];
}
