namespace Orvo.Game.Garage.Showroom;

/// <summary>
/// Pictures of cars, parts and garments for lists. Some have to be taken first, which keeps a worker of the game waiting; so those of one kind come one after
/// another, what the player looks at before the rest.
/// </summary>
internal static class CarPictures
{
    /// <summary>
    /// By the folder of the pictures, for as long as somebody works on them: no garment waits for a car in the booth. A game that begins anew has its own; a
    /// picture of the last one may still be on its way.
    /// </summary>
    private static Dictionary<string, List<Wish>> waiting = [];

    static CarPictures() => Loop.Restarted += static () => waiting = [];

    private sealed record Wish(string Path, Component Asker, TaskCompletionSource<Sprite?> Picture);

    /// <summary>The picture, or none when there is none or nobody wants it any more.</summary>
    public static Task<Sprite?> Get(string path, Component asker)
    {
        // What was taken for another list need not wait for those that are still to be taken.
        if (Assets.Find<Sprite>(path) is { } taken) return Task.FromResult<Sprite?>(taken);
        var wish = new Wish(path, asker, new TaskCompletionSource<Sprite?>());
        var kind = path[..(path.IndexOf('/') + 1)];
        if (waiting.TryGetValue(kind, out var wishes)) wishes.Add(wish);
        else Work(waiting, kind, waiting[kind] = [wish]).ByItself();
        return wish.Picture.Task;
    }

    private static async Task Work(Dictionary<string, List<Wish>> all, string kind, List<Wish> wishes)
    {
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
        all.Remove(kind);
    }
}
