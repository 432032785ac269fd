namespace Orvo.Workshop.Peoplemaking;

/// <summary>Work on thousands of corners, shared out among the processor's cores.</summary>
internal static class Many
{
    /// <summary>How many corners a core works on at a time.</summary>
    private const int Share = 512;

    public static void For(int count, Action<int> work)
    {
        if (count <= Share) Do(0);
        else Parallel.For(0, (count + Share - 1) / Share, Do);

        void Do(int share)
        {
            for (var i = share * Share; i < Math.Min(count, (share + 1) * Share); i++) work(i);
        }
    }
}
