using Orvo.Game.Data;

namespace Orvo.Game.Photos;

public enum BooleanKey
{
    /// <summary>Buttons on the screen fly the drone.</summary>
    ButtonsEnabled,

    /// <summary>The camera glides.</summary>
    StabilizationEnabled,
    /// <summary>Corners are darker.</summary>
    ShadowsEnabled,
    CarNumbersDisabled,

    /// <summary>The lens focuses on the player himself while he is on foot.</summary>
    DofTarget,
    DofEnabled,

    /// <summary>The player can drive meanwhile.</summary>
    ControlsEnabled,

    /// <summary>The car mirrors its surroundings.</summary>
    BakedLightsEnabled,
    GridEnabled,
    /// <summary>The player himself is on foot.</summary>
    OutsideCar,
    /// <summary>The marks of activities on the map's roads are hidden.</summary>
    ActivityHidden,
    /// <summary>All lamps of all cars are off, not only the headlights.</summary>
    HeadLightsDisabled,
    MenuHidden,
    NamesHidden,
}

public enum IntegerKey
{
    ShakeProfileIndex,

    /// <summary>Stored with each look, but without effect: the camera follows whom the player chooses in the list.</summary>
    FollowPlayerIndex,

    /// <inheritdoc cref="FollowPlayerIndex"/>
    LookAtPlayerIndex,
    /// <summary>The number of the template in use.</summary>
    ProfileIndex,
}

/// <summary>Settings of one kind. Listeners of a key hear of each change, and also when the same value is set again.</summary>
public sealed class GenericValuesMap<TKey, TValue> where TKey : struct, Enum
{
    private readonly Dictionary<TKey, TValue> values;
    private readonly Dictionary<TKey, Action<TValue>> listeners = [];

    internal GenericValuesMap(Func<TKey, TValue> usual) => values = Enum.GetValues<TKey>().ToDictionary(static key => key, usual);

    public TValue this[TKey key] => values[key];

    public IReadOnlyDictionary<TKey, TValue> Read() => values;

    public void AddListener(TKey key, Action<TValue> listener) => listeners[key] = listeners.GetValueOrDefault(key) + listener;

    public void Change(TKey key, TValue value)
    {
        values[key] = value;
        listeners.GetValueOrDefault(key)?.Invoke(value);
    }

    /// <summary>Tells the value again.</summary>
    public void Update(TKey key) => Change(key, values[key]);
}

/// <summary>All that can be set while one takes pictures. It lasts as long as the match; templates last longer.</summary>
public sealed class PhotoModeSettings
{
    public GenericValuesMap<BooleanKey, bool> Booleans { get; } = new(static _ => false);

    public GenericValuesMap<FloatKey, float> Floats { get; } = new(static key => key switch
    {
        FloatKey.Lens => 40,
        FloatKey.MoveSpeed or FloatKey.RotationSpeed => 1,
        FloatKey.ShadowsIntensity or FloatKey.ShadowsRadius => 2,
        _ => 0,
    });

    public GenericValuesMap<IntegerKey, int> Integers { get; } = new(static _ => 0);

    /// <summary>Tells all listeners the present values.</summary>
    public void Announce()
    {
        foreach (var key in Enum.GetValues<BooleanKey>()) Booleans.Update(key);
        foreach (var key in Enum.GetValues<FloatKey>()) Floats.Update(key);
        foreach (var key in Enum.GetValues<IntegerKey>()) Integers.Update(key);
    }

    /// <summary>
    /// Takes over a template's look. Whom the camera follows, where the player is and which template is used are no part of it, and the camera stops
    /// rising.
    /// </summary>
    public void UpdateValuesFrom(PhotoTemplate template)
    {
        foreach (var (key, value) in template.Booleans)
            if (key != BooleanKey.OutsideCar) Booleans.Change(key, value);
        foreach (var (key, value) in template.Floats) Floats.Change(key, key == FloatKey.HeightChange ? 0 : value);
        if (template.Integers.TryGetValue(IntegerKey.ShakeProfileIndex, out var shake)) Integers.Change(IntegerKey.ShakeProfileIndex, shake);
    }

    public PhotoTemplate ToTemplate() => new(new(Booleans.Read()), new(Floats.Read()), new(Integers.Read()));
}

/// <summary>A look that the player has saved.</summary>
public sealed record PhotoTemplate(Dictionary<BooleanKey, bool> Booleans, Dictionary<FloatKey, float> Floats, Dictionary<IntegerKey, int> Integers)
{
    private static string GetKeyOfProfile(int profile) => $"savedTemplate_{profile}";

    /// <summary>The saved look; null if there is none, or if it can't be read any more.</summary>
    public static PhotoTemplate? Load(int profile) =>
        Store.Main.Get<PhotoTemplate>(GetKeyOfProfile(profile)) is { Booleans: not null, Floats: not null, Integers: not null } kept ? kept : null;

    public void Save(int profile) => Store.Main.Set(GetKeyOfProfile(profile), this);
}
