using Orvo.Game.Base;

namespace Orvo.Game.Data;

/// <summary>What counts as a drift, and what it brings.</summary>
public class DriftCalculatorSettings
{
    /// <summary>Degrees between where the car points and where it goes.</summary>
    public RangeFloat validAngleRange = new(12, 100, percentage: 0);
    /// <summary>Metres a second.</summary>
    public RangeFloat validSpeedRange = new(10, float.MaxValue, percentage: 0);
    /// <summary>How fast the multiplier grows, by the share of its highest value that it has reached.</summary>
    public Curve multiplierDeltaCurve = new();
    /// <summary>A factor on the points, by the speed in metres a second.</summary>
    public Curve speedMultiplierCurve = new();
    public int maxMultiplier = 10;
    /// <summary>Seconds for which the progress to the next step has to stay full before the multiplier grows.</summary>
    public float multiplierIncrementTime = 2;
    /// <summary>Seconds without drifting after which the progress to the next step shrinks.</summary>
    public float notDriftingTimeout = 1;
    /// <summary>Seconds without drifting after which the drift is over.</summary>
    public float notDriftingFailTime = 3;
    /// <summary>The same while the progress is full and the multiplier about to grow.</summary>
    public float notDriftingFailTimeOnMutiplierIncrement = 1;
    /// <summary>A factor on the points for sliding. Pickups and tricks bring theirs without it.</summary>
    public float driftpointsEarningSpeedMultiplier = 0.05f;
    /// <summary>A factor on the growth of the progress to the next step.</summary>
    public float progressInceaseSpeedMultiplier = 0.25f;
    /// <summary>How much of that progress is lost in a second once it shrinks.</summary>
    public float progressDecreaseSpeedMultiplier = 0.5f;
    /// <summary>The grounds on which drifting counts.</summary>
    public int[] driftGroundIndicies = [0];
    public Color NormalProgressbarColor = Color.White;
    public Color ReadyForComboProgressbarColor = Color.White;
    public float DriftBoosterNotificationTime = 2;
    public string DriftBoosterV1NotificationIcon = "";
    public string DriftBoosterV2NotificationIcon = "";
    /// <summary>Nothing reads this.</summary>
    public bool DrawDebugInfo = true;

    public bool IsGroundIndexValid(int index) => driftGroundIndicies.Contains(index);
}
