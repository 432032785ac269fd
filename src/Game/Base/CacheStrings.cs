namespace Orvo.Game.Base;

/// <summary>
/// Texts of values that are shown every frame: made once, then only looked up. Keys with the same hash share a text, which is made from the hash.
/// </summary>
public class CacheStrings<KEY, HASH>(Func<KEY, HASH> hashFunction, Func<HASH, string> hashToString, int initialDictCapacity = 100)
    where HASH : notnull
{
    private readonly Dictionary<HASH, string> table = new(initialDictCapacity);

    public string this[KEY key]
    {
        get
        {
            var hash = hashFunction(key);
            if (!table.TryGetValue(hash, out var text)) table.Add(hash, text = hashToString(hash));
            return text;
        }
    }
}

/// <summary>Texts of a range of numbers, both ends included, made beforehand; others follow on demand. A step of 0 makes none.</summary>
public abstract class CacheNumberStrings<KEY, HASH> : CacheStrings<KEY, HASH> where KEY : INumber<KEY> where HASH : notnull
{
    protected CacheNumberStrings(Func<KEY, HASH> hashFunction, Func<HASH, string> hashToString, KEY initMin, KEY initMax, KEY initStep)
        : base(hashFunction, hashToString, Capacity(initMin, initMax, initStep))
    {
        if (KEY.IsZero(initStep)) return;
        for (var number = initMin; number <= initMax; number += initStep) _ = this[number];
    }

    private static int Capacity(KEY min, KEY max, KEY step)
    {
        if (KEY.IsZero(step)) return 0;
        if (KEY.IsNegative(step) || max < min) throw new ArgumentException($"There is no way from {min} to {max} in steps of {step}.");
        return int.CreateChecked((max - min) / step);
    }
}

public class CacheIntString(Func<int, int> hashFunction, Func<int, string> hashToString, int initMin, int initMax, int initStep)
    : CacheNumberStrings<int, int>(hashFunction, hashToString, initMin, initMax, initStep);
