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
}
