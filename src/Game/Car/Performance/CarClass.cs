namespace Orvo.Game.Car.Performance;

/// <summary>The classes in which cars compete, by their rating.</summary>
public enum CarClass
{
    D = 1,
    C,
    B,
    A,
    S,
}

public static class CarClasses
{
    /// <summary>The highest ratings of the classes D to A.</summary>
    public static readonly float[] Limits = [100, 200, 350, 500];

    public static CarClass Of(float rating)
    {
        var index = Array.FindIndex(Limits, limit => rating <= limit);
        return index < 0 ? CarClass.S : (CarClass)(index + 1);
    }

    /// <summary>How far a rating has come in its class, from 0 to 1. In the highest there is nothing more to reach.</summary>
    public static float Progress(CarClass carClass, float rating)
    {
        if (carClass == CarClass.S) return 1;
        var index = (int)carClass - 1;
        var lower = index == 0 ? 0 : Limits[index - 1];
        // A class begins one point above the limit of the class below.
        return Math.Clamp((rating - 1 - lower) / (Limits[index] - lower), 0, 1);
    }
}
