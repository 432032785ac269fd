namespace Orvo.Game.World.Activities;

/// <summary>One flight of a car, from where its last wheel left the ground.</summary>
/// <param name="leastTime">Seconds in the air from which a flight counts.</param>
public sealed class Flight(Vector3 from, float leastTime)
{
    private float time;

    public bool Counts => time >= leastTime;

    public bool IsOver { get; private set; }

    /// <summary>Whole metres so far.</summary>
    public int Metres { get; private set; }

    /// <summary>Adds the next step of the car. Brushing the ramp at the start is forgiven; later a blow ends the flight.</summary>
    public void Follow(Vector3 place, float seconds, bool hasLanded, bool hasHit)
    {
        IsOver |= hasLanded || (hasHit && Counts);
        if (IsOver) return;
        time += seconds;
        if (Counts) Metres = (int)Vector3.Distance(from, place);
    }
}
