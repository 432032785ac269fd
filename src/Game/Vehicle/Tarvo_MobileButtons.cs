namespace Orvo.Game.Vehicle;

/// <summary>The driving buttons on the screen.</summary>
public sealed partial class Tarvo_MobileButtons : Component
{
    public static void HandbrakerMobileDown() { }

    public static void HandbrakerMobileUP() { }
}

public sealed class Tarvo_UIDashboardDisplay : Component;
