using System.Globalization;
using System.Text.Json;

namespace Orvo.Engine;

/// <summary>
/// Small things that stay on this computer, by key. Changes reach the disk within a second, or at once with <see cref="Save"/>.
/// A crash in the middle of writing leaves the last complete file. The file holds the keys to the player's accounts, so nobody else may read it.
/// </summary>
public sealed class Store
{
    private const float SaveAfterSeconds = 1;

    /// <summary>The least free space, in bytes: a new player's garage takes some hundred thousand.</summary>
    private const int LeastRoom = 1 << 20;

    private readonly Dictionary<string, string> values = [];
    private readonly string? file;
    private readonly Lock gate = new();

    /// <summary>Held while the disk works; the game reads and changes values meanwhile.</summary>
    private readonly Lock writing = new();
    private bool changed;
    private bool saving;

    static Store() => Loop.Restarted += static () => (Main, Device, Folder) = (new Store(), new Store(), null);

    /// <param name="file">Where it lives; without one it lasts as long as the program.</param>
    public Store(string? file = null)
    {
        this.file = file;
        if (file is null) return;
        Private.CloseToOthers(file, file + ".old");
        if ((Read(file) ?? Read(file + ".old")) is { } read) values = read;
    }

    /// <summary>What the game keeps for its player: settings, consents, what he has been told already.</summary>
    public static Store Main { get; private set; } = new();

    /// <summary>What belongs to this installation rather than to its player.</summary>
    public static Store Device { get; private set; } = new();

    /// <summary>The folder of everything stored, or null when nothing is kept.</summary>
    public static string? Folder { get; private set; }

    /// <summary>Whether there is hardly room left where everything is stored.</summary>
    public static bool IsDiskFull => Folder is { } folder && new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace < LeastRoom;

    public static void Open(string folder)
    {
        Private.CreateFolder(folder);
        // These files tell what the player did, and older versions let everybody read them.
        Private.CloseToOthers(Directory.GetFiles(folder, "*.jsonl*"));
        Folder = folder;
        Main = new Store(Path.Combine(folder, "store.json"));
        Device = new Store(Path.Combine(folder, "device.json"));
    }

    /// <summary>
    /// Holds a folder for this program alone, until the answer is disposed. The file behind it is private: another user who could open it could hold
    /// the folder, too.
    /// </summary>
    /// <exception cref="IOException">Another program has it, if <see cref="IsHeld"/> says so.</exception>
    public static IDisposable Claim(string folder) => Private.Open(Path.Combine(folder, "playing"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    /// <inheritdoc cref="Private.IsHeld"/>
    public static bool IsHeld(IOException fault) => Private.IsHeld(fault);

    public bool Has(string key)
    {
        lock (gate) return values.ContainsKey(key);
    }

    public string GetText(string key, string fallback = "")
    {
        lock (gate) return values.GetValueOrDefault(key, fallback);
    }

    public int GetInt(string key, int fallback = 0) =>
        int.TryParse(GetText(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public float GetFloat(string key, float fallback = 0) =>
        float.TryParse(GetText(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public bool GetBool(string key, bool fallback = false) => bool.TryParse(GetText(key), out var value) ? value : fallback;

    /// <summary>Reads a whole object; the fallback when there is none or it cannot be read.</summary>
    public T? Get<T>(string key, T? fallback = default)
    {
        if (!Has(key)) return fallback;
        try
        {
            return JsonSerializer.Deserialize<T>(GetText(key), DataFile.Format) ?? fallback;
        }
        catch (JsonException)
        {
            Log.Warn($"The stored \"{key}\" cannot be read and is taken as absent.");
            return fallback;
        }
    }

    public void Set(string key, string value)
    {
        lock (gate)
        {
            if (values.TryGetValue(key, out var old) && old == value) return;
            values[key] = value;
        }
        SaveSoon();
    }

    public void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));
    public void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));
    public void Set(string key, bool value) => Set(key, value ? "true" : "false");
    public void Set<T>(string key, T value) where T : class => Set(key, JsonSerializer.Serialize(value, DataFile.Format));

    public void Delete(string key)
    {
        lock (gate)
        {
            if (!values.Remove(key)) return;
        }
        SaveSoon();
    }

    public void Clear()
    {
        lock (gate) values.Clear();
        SaveSoon();
    }

    /// <summary>Writes to the disk now what has changed. False when that fails; the next change tries again.</summary>
    public bool Save()
    {
        if (file is null) return true;
        lock (writing)
        {
            byte[] text;
            lock (gate)
            {
                if (!changed) return true;
                changed = false;
                text = JsonSerializer.SerializeToUtf8Bytes(values, DataFile.Format);
            }
            try
            {
                Write(file, text);
                return true;
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                lock (gate) changed = true;
                Log.Error($"Nothing can be kept in {file}: {fault.Message}");
                return false;
            }
        }
    }

    private static void Write(string file, byte[] text)
    {
        var next = file + ".new";
        using (var stream = Private.Open(next, FileMode.Create))
        {
            stream.Write(text);
            stream.Flush(flushToDisk: true);
        }
        if (File.Exists(file)) File.Replace(next, file, file + ".old");
        else File.Move(next, file);
    }

    private void SaveSoon()
    {
        if (file is null) return;
        lock (gate)
        {
            changed = true;
            if (saving) return;
            saving = true;
        }
        Task.Run(async () =>
        {
            await Task.Delay(TimeSpan.FromSeconds(SaveAfterSeconds));
            lock (gate) saving = false;
            Save();
        }).ByItself($"Saving {file}");
    }

    private static Dictionary<string, string>? Read(string file)
    {
        try
        {
            return File.Exists(file) ? JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(file)) : null;
        }
        catch (JsonException)
        {
            PutAside(file);
            return null;
        }
    }

    /// <summary>Keeps a damaged file under another name: its owner may still find the key to an account in it.</summary>
    private static void PutAside(string file)
    {
        var aside = file + ".damaged";
        try
        {
            File.Move(file, aside, overwrite: true);
            Log.Warn($"{file} is damaged, and kept as {aside}.");
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"{file} is damaged.");
        }
    }
}
