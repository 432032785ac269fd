/*
 * Checks that ReadyCode.Run compiles the code of a type ahead of time, by counting the methods
 * compiled while the same work runs with and without preparation.
 */
using System.Runtime;

namespace Orvo.Tests.Engine.Objects;

public sealed class ReadyCodeTests
{
    /// <summary>
    /// Two enums of the test's own, because generic code is compiled separately for each value
    /// type. Sorting one therefore doesn't make the code for the other ready.
    /// </summary>
    private enum Suit
    {
        Hearts,
        Spades,
    }

    private enum Color
    {
        Red,
        Black,
    }

    [Fact]
    public void What_is_made_ready_is_not_compiled_when_it_first_runs()
    {
        var usual = Compiled(Colors.Sort);
        ReadyCode.Run([typeof(Suits)]);
        // Comparers are only made when they are used.
        Assert.InRange(Compiled(Suits.Sort), 0, usual / 2);
    }

    private static long Compiled(Action work)
    {
        // Counts this thread only, so tests that run beside this one don't disturb the number.
        var before = JitInfo.GetCompiledMethodCount(currentThread: true);
        work();
        return JitInfo.GetCompiledMethodCount(currentThread: true) - before;
    }

    /// <summary>
    /// Chains several generic calls to give the compiler plenty to do. Both callers pass three
    /// things with one repeated, so two remain.
    /// </summary>
    private static void Sort<T>(params T[] things) where T : struct, Enum =>
        Assert.Equal(2, things.Where(static thing => !thing.Equals(null)).DistinctBy(static thing => thing).OrderBy(static thing => thing).ToArray().Length);

    private static class Colors
    {
        public static void Sort() => ReadyCodeTests.Sort(Color.Black, Color.Red, Color.Black);
    }

    private static class Suits
    {
        public static void Sort() => ReadyCodeTests.Sort(Suit.Spades, Suit.Hearts, Suit.Spades);
    }
}
