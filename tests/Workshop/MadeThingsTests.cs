using Orvo.Engine.Graphics;
using Orvo.Workshop;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop;

[Collection(nameof(MainLoop))]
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

    [Fact]
    public void What_was_made_long_ago_counts_as_used_whenever_it_is_opened()
    {
        var home = MadeThings.Folder;
        MadeThings.Folder = folder;
        try
        {
            MapFile.Save(new MapModel(), MapWorkshop.PathOf("Desert", "Desert", ".map"));
            Open();
            var files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
            Assert.Equal(3, files.Length);
            foreach (var file in files) File.SetLastWriteTimeUtc(file, DateTime.UtcNow.AddDays(-9));
            Open();
            Assert.All(files, static file => Assert.True(DateTime.UtcNow - File.GetLastWriteTimeUtc(file) < TimeSpan.FromDays(1), file));
        }
        finally
        {
            MadeThings.Folder = home;
        }

        static void Open()
        {
            MapWorkshop.Get("Desert");
            StreetCar.Find(CarWorkshop.Cars[0].Id, "#204060");
            KeptPictures.Get("Dot.png", static () => new Sprite(new Texture(1, 1, new byte[4])));
        }
    }
}
