namespace Orvo.Tests;

internal static class Faults
{
    /// <summary>Ends the watch; the test fails if an error came that it had not announced, or an announced one did not come.</summary>
    public static void End(this FaultWatch faults)
    {
        faults.Dispose();
        if (faults.Surprise is { } surprise) Assert.Fail("The game logged an error: " + surprise);
        if (faults.Missing is { } missing) Assert.Fail($"The game should have logged an error with \"{missing}\".");
    }
}
