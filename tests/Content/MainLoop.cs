namespace Orvo.Tests.Content;

/// <summary>Tests that load scenes; the game has one main loop, so they take turns.</summary>
[CollectionDefinition(nameof(MainLoop), DisableParallelization = true)]
public sealed class MainLoop;
