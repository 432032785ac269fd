using System.Data.Common;
using Orvo.Server;

try
{
    await using var server = OrvoServer.Build(args);
    await server.RunAsync();
    return 0;
}
catch (Exception problem) when (problem is InvalidOperationException or IOException or DbException or ArgumentException)
{
    // What the one who runs it can mend, in words.
    Console.Error.WriteLine($"The server can't run: {problem.Message}");
    return 1;
}
