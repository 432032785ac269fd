namespace Orvo.Game.Garage.Showroom;

/// <summary>
/// Pictures of cars for lists. Some have to be taken first, which keeps a worker of the game waiting; so they come one after another, those that
/// the player looks at before the others.
/// </summary>
internal static class CarPictures
{
    /// <summary>A game that begins anew has its own; a picture of the last one may still be on its way.</summary>
    private static List<Wish> waiting = [];
    private static bool isWorking;

    static CarPictures() => Loop.Restarted += static () => (waiting, isWorking) = ([], false);

    private sealed record Wish(string Path, Component Asker, TaskCompletionSource<Sprite?> Picture);

    /// <summary>The picture, or none when there is none or nobody wants it any more.</summary>
    public static Task<Sprite?> Get(string path, Component asker)
    {
        // What was taken for another list need not wait for those that are still to be taken.
        if (Assets.Find<Sprite>(path) is { } taken) return Task.FromResult<Sprite?>(taken);
        var wish = new Wish(path, asker, new TaskCompletionSource<Sprite?>());
        waiting.Add(wish);
        if (!isWorking) Work(waiting).ByItself();
        return wish.Picture.Task;
    }

    private static async Task Work(List<Wish> wishes)
    {
        isWorking = true;
        while (wishes.Count > 0)
        {
            var next = wishes.Find(static wish => wish.Asker.Running) ?? wishes[0];
            wishes.Remove(next);
            try
            {
                next.Picture.SetResult(next.Asker.IsDestroyed ? null : await Assets.LoadAsync<Sprite>(next.Path));
            }
            catch (Exception fault)
            {
                next.Picture.SetException(fault);
            }
        }
        if (wishes == waiting) isWorking = false;
    }
}
