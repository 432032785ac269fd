/*
 * Runs Store against real files in a temporary folder; xUnit builds a new instance of the class
 * for each test, so no two tests share one. Values are set through one Store and mostly read
 * through a second one on the same path, which proves that they come from the disk and not from
 * memory. Beside store.json itself, ".old" holds the save before the last and ".damaged" a file
 * that could not be read. The last test asks the same care of content paths.
 */
namespace Orvo.Tests.Engine.Storage;

public sealed class StoreTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo").FullName;

    /// <summary>
    /// Hides System.IO.File within this class, which is why that one is written out in full below.
    /// </summary>
    private string File => Path.Combine(folder, "store.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private sealed record Template(string Name, float Angle);

    [Fact]
    public void Everything_comes_back_as_it_was_kept()
    {
        var store = new Store(File);
        store.Set("name", "Зоя \"Z\"\n");
        store.Set("coins", -7);
        store.Set("volume", 0.1f);
        store.Set("muted", true);
        store.Set("template", new Template("low", 12.5f));
        store.Set("gone", 1);
        store.Delete("gone");
        store.Save();

        store = new Store(File);
        Assert.Equal("Зоя \"Z\"\n", store.GetText("name"));
        Assert.Equal(-7, store.GetInt("coins"));
        Assert.Equal(0.1f, store.GetFloat("volume"));
        Assert.True(store.GetBool("muted"));
        Assert.Equal(new Template("low", 12.5f), store.Get<Template>("template"));
        Assert.False(store.Has("gone"));
        // "name" holds text: asked for as a number it gives the fallback, asked for as a record it
        // gives null, and neither throws.
        Assert.Equal(5, store.GetInt("name", 5));
        Assert.Null(store.Get<Template>("name"));
    }

    [Fact]
    public void A_file_cut_off_by_a_crash_falls_back_to_the_one_before()
    {
        var store = new Store(File);
        store.Set("coins", 1);
        store.Save();
        // It takes a second save to move the first one, with 1 coin, to ".old".
        store.Set("coins", 2);
        store.Save();
        // Five characters are no complete JSON; the same 5 is the length expected of ".damaged"
        // below.
        System.IO.File.WriteAllText(File, System.IO.File.ReadAllText(File)[..5]);
        store = new Store(File);
        Assert.Equal(1, store.GetInt("coins"));

        // The damaged file is kept, for something may still be saved from it by hand.
        store.Set("coins", 3);
        store.Save();
        // The backup still has 1 coin: the save after the damage must not push the broken text
        // over the last good file.
        Assert.Equal((5, 1, 3), (System.IO.File.ReadAllText(File + ".damaged").Length, new Store(File + ".old").GetInt("coins"), new Store(File).GetInt("coins")));
    }

    /// <summary>Among other things it keeps the keys to the player's accounts.</summary>
    [Fact]
    public void Nobody_else_on_the_computer_can_read_what_is_kept()
    {
        if (OperatingSystem.IsWindows()) return;
        const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite, All = Owner | UnixFileMode.GroupRead | UnixFileMode.OtherRead;
        // Older versions left them open.
        foreach (var file in (string[])[File, File + ".old"])
        {
            System.IO.File.WriteAllText(file, "{}");
            System.IO.File.SetUnixFileMode(file, All);
        }
        // Opening alone has to narrow the rights, before anything is saved.
        var store = new Store(File);
        Assert.All([File, File + ".old"], static file => Assert.Equal(Owner, System.IO.File.GetUnixFileMode(file)));
        store.Set("secret", 1);
        store.Save();
        Assert.All(Directory.GetFiles(folder), static file => Assert.Equal(Owner, System.IO.File.GetUnixFileMode(file)));
        var events = Path.Combine(folder, "events.jsonl");
        System.IO.File.WriteAllText(events, "");
        System.IO.File.SetUnixFileMode(events, All);
        Store.Open(folder);
        Assert.Equal(Owner, System.IO.File.GetUnixFileMode(events));
        Store.Open(Path.Combine(folder, "new"));
        // A folder also needs the execute bit, or its owner could not enter it.
        Assert.Equal(Owner | UnixFileMode.UserExecute, System.IO.File.GetUnixFileMode(Store.Folder!));
    }

    [Fact]
    public void A_failed_save_loses_nothing_once_the_disk_works_again()
    {
        var store = new Store(File);
        store.Set("coins", 3);
        Directory.Delete(folder, recursive: true);
        Assert.False(store.Save());
        Assert.Equal(3, store.GetInt("coins"));

        // Dispose needs the folder as well, since deleting a missing one throws.
        Directory.CreateDirectory(folder);
        Assert.True(store.Save());
        Assert.Equal(3, new Store(File).GetInt("coins"));
    }

    [Fact]
    public void Paths_lead_nowhere_outside_the_content()
    {
        // Shows that loading works here at all, so the nulls below are due to the paths.
        Assert.NotNull(Orvo.Engine.Assets.Load<string>("cars/list"));
        Assert.All(["../README.md", "/etc/passwd", "cars/../../README.md", "C:\\a", "", null], path => Assert.Null(Orvo.Engine.Assets.Load<string>(path)));
        // The path is right but the type is not, which gives null too.
        Assert.Null(Orvo.Engine.Assets.Load<Orvo.Engine.Graphics.Texture>("cars/list"));
    }
}
