using System.Globalization;
using Orvo.Engine.Ui;

namespace Orvo.Game.Base;

/// <summary>Every text that the player reads, by key, in his language. Each part of the game has its own table in content/texts.</summary>
public class LocalizationService : MonoSingleton<LocalizationService>
{
    public const string DefaultLocalizationName = "English";

    /// <summary>The key of the table's first row, which names its languages.</summary>
    public const string LanguagesKey = "KEY";

    private const string StoreKey = "localization";
    private const string TableFolder = "texts";
    private static string _localization = DefaultLocalizationName;

    /// <summary>By key: a text for each of <see cref="mLanguages"/>.</summary>
    private readonly Dictionary<string, string[]> mLocalizationLibrary = [];
    private string[] mLanguages = [];
    private int mLocalizationIndex = -1;
    private bool mLocalizationLoaded;

    /// <summary>Sent when the language changes, so that texts on the screen are written anew.</summary>
    public Signal OnChangeLocalization { get; } = new();

    /// <summary>The current language, by its name in the table. Setting it is remembered for the next start.</summary>
    public string Localization
    {
        get => _localization;
        set
        {
            var isNew = value != _localization;
            _localization = value;
            ScreenKeyboard.Language = value;
            LoadTablesOnce();
            mLocalizationIndex = Array.IndexOf(mLanguages, value);
            Store.Main.Set(StoreKey, value);
            if (isNew) OnChangeLocalization.Raise();
        }
    }

    /// <summary>How the player's language writes dates and prices and sorts its letters, whatever the language of his computer.</summary>
    public CultureInfo Culture => CultureInfo.GetCultureInfo(Localization == "Russian" ? "ru-RU" : "en-US");

    public string GetTextByKey(string? key)
    {
        LoadTablesOnce();
        if (string.IsNullOrEmpty(key)) return Missing();
        if (mLocalizationIndex < 0 || !mLocalizationLibrary.TryGetValue(key, out var texts)) return Missing(key);
        return mLocalizationIndex < texts.Length ? WithCommas(texts[mLocalizationIndex]) : "";
    }

    /// <summary>The text of a key, or another text if there is no such key. For keys that come from the server, another player or a stored file.</summary>
    public string GetTextOr(string key, string otherwise) => HasKey(key) ? GetTextByKey(key) : otherwise;

    /// <summary>The key's text with placeholders filled: (key, "{TIMER}", "5", "{NAME}", name).</summary>
    public string GetTextWithArgument(string? key, params string[] arguments)
    {
        if (arguments.Length % 2 != 0) throw new ArgumentException("Wrong params, odd arguments", nameof(arguments));
        var text = GetTextByKey(key);
        for (var i = 0; i < arguments.Length; i += 2) text = text.Replace(arguments[i], arguments[i + 1]);
        return text;
    }

    /// <summary>The English text, whatever the current language: for letters to the makers of the game.</summary>
    public string GetOnlyEnglishTextByKey(string? key)
    {
        if (string.IsNullOrEmpty(key)) return Missing();
        if (!mLocalizationLibrary.TryGetValue(key, out var texts)) return Missing(key);
        var english = Array.IndexOf(mLanguages, DefaultLocalizationName);
        return english >= 0 && english < texts.Length ? WithCommas(texts[english]) : key;
    }

    /// <summary>The key's texts in all languages as the table has them, or none.</summary>
    public string[]? GetValuesByKey(string? key)
    {
        LoadTablesOnce();
        return string.IsNullOrEmpty(key) ? null : mLocalizationLibrary.GetValueOrDefault(key);
    }

    public bool HasKey(string? key)
    {
        LoadTablesOnce();
        return !string.IsNullOrEmpty(key) && mLocalizationLibrary.ContainsKey(key);
    }

    /// <summary>
    /// Reads tables: a header that names the languages, the same in all, then a key and its texts in each row. No key may appear twice, not even in two tables.
    /// </summary>
    public void LoadTable(params IReadOnlyList<string> tables)
    {
        mLocalizationLibrary.Clear();
        mLanguages = [];
        var doubled = new List<string>();
        foreach (var table in tables)
        {
            var reader = new CSVReader(table);
            if (reader.ReadRow() is not { Count: > 1 } header)
                throw new InvalidDataException("There must be at least two columns in a valid CSV file");
            if (mLanguages.Length == 0) mLocalizationLibrary.Add(LanguagesKey, mLanguages = [.. header.Skip(1)]);
            if (!mLanguages.SequenceEqual(header.Skip(1)))
                throw new InvalidDataException($"A text table has other languages than {string.Join(", ", mLanguages)}: {string.Join(", ", header.Skip(1))}.");
            while (reader.ReadRow() is { } row)
                if (row.Count > 1 && !mLocalizationLibrary.TryAdd(row[0], [.. row.Skip(1)])) doubled.Add(row[0]);
        }
        if (doubled.Count > 0) throw new InvalidDataException($"These texts stand twice in the tables: {string.Join(", ", doubled)}.");
        mLocalizationIndex = Array.IndexOf(mLanguages, _localization);
        mLocalizationLoaded = true;
    }

    protected override void OnWake()
    {
        base.OnWake();
        var wanted = Store.Main.GetText(StoreKey, DeviceLanguage());
        LoadTablesOnce();
        Localization = mLanguages.Contains(wanted) ? wanted : DefaultLocalizationName;
    }

    private void LoadTablesOnce()
    {
        if (mLocalizationLoaded) return;
        var tables = Assets.LoadAll<string>(TableFolder);
        LoadTable(tables.Count > 0 ? tables : throw new FileNotFoundException($"There is no text table in \"{TableFolder}\"."));
    }

    private static string DeviceLanguage() => App.Language.StartsWith("Chinese") ? "Chinese" : App.Language;

    private static string Missing()
    {
        Log.ErrorOnce("A text is asked for without a key.", Environment.StackTrace);
        return "[EMPTY]";
    }

    private static string Missing(string key)
    {
        Log.ErrorOnce($"There is no text \"{key}\" in {_localization}.");
        return $"[ERROR KEY: {key}]";
    }

    // Translators write ^# for a comma, so that their texts need no quotes.
    private static string WithCommas(string text) => text.Replace("^#", ",");
}
