using System.Runtime.CompilerServices;

namespace Orvo.Tests.Online;

/// <summary>All players of these tests sit at one address, and play faster than anybody, so the servers' limits are raised.</summary>
internal static class Settings
{
    [ModuleInitializer]
    internal static void Apply()
    {
        Environment.SetEnvironmentVariable("Backend__PlayersPerAddress", "100000");
        Environment.SetEnvironmentVariable("Backend__RequestsPerSecond", "10000");
        // Tests wait on threads of the pool, which the servers beside them need as well.
        ThreadPool.SetMinThreads(64, 64);
    }
}
