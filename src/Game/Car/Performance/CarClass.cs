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
        var place = Array.FindIndex(Limits, limit => rating <= limit);
        return place < 0 ? CarClass.S : (CarClass)(place + 1);
    }

    /// <summary>How far a rating has come in its class, from 0 to 1. In the highest there is nothing more to reach.</summary>
    public static float Progress(CarClass carClass, float rating)
    {
        if (carClass == CarClass.S) return 1;
        var place = (int)carClass - 1;
        var lower = place == 0 ? 0 : Limits[place - 1];
        return Math.Clamp((rating - 1 - lower) / (Limits[place] - lower), 0, 1);
    }
}
