using Orvo.Workshop;

namespace Orvo.Tests.Workshop;

public sealed class MadeThingsTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-made").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_made_file_in_use_is_kept_while_its_old_versions_and_unfinished_copies_go()
    {
        string[] old = ["Desert.new-1.map", "Desert.old-1.map", "Desert.old-2.map.77.half", "Forest.old-1.map", "Desert.Night.old-1.map"];
        string[] fresh = ["Desert.other-1.map", "Desert.new-2.map.78.half"];
        foreach (var name in old.Concat(fresh)) File.WriteAllText(Path.Combine(folder, name), "");
        foreach (var name in old) File.SetLastWriteTimeUtc(Path.Combine(folder, name), DateTime.UtcNow.AddDays(-9));

        MadeThings.Use(Path.Combine(folder, old[0]));

        // Old versions of other things stay as well.
        string[] kept = [old[0], .. old[3..], .. fresh];
        Assert.Equal(kept.Order(StringComparer.Ordinal), Directory.GetFiles(folder).Select(Path.GetFileName).Order(StringComparer.Ordinal));
    }
}
