using Orvo.Tests.Online.Rooms;

// Tests that need players in other processes start this program again as one of them.
return args is [DistantPlayer.Mode, ..]
    ? DistantPlayer.Play(args[1], args[2])
    : await Xunit.Runner.InProc.SystemConsole.ConsoleRunner.Run(args);
