namespace Orvo.Game.Base;

public delegate void VoidDelegate();
public delegate void VoidArgBool(bool value);
public delegate string StringWithoutArgs();
public delegate string StringFloatArg(float value);

/// <summary>A table that a setting can name as a type of its own: <c>class Prices : AssetSerializedDictionary&lt;int, Price&gt;</c>.</summary>
public class AssetSerializedDictionary<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull;

/// <summary>A stored pair.</summary>
public sealed class SerializableKeyValue<TKey, TValue>
{
    public TKey Key { get; init; } = default!;
    public TValue Value { get; init; } = default!;
}

/// <summary>Calls that may have nobody to answer them.</summary>
public static class SafetyAction
{
    public static void SafeInvoke(this Action? action) => action?.Invoke();
    public static void SafeInvoke<T>(this Action<T>? action, T argument) => action?.Invoke(argument);
    public static void SafeInvoke<T1, T2>(this Action<T1, T2>? action, T1 first, T2 second) => action?.Invoke(first, second);
}

public static class CopyHelper
{
    /// <summary>A copy of a record that shares nothing with it. What the record's JSON leaves out is left out here too.</summary>
    public static T CreateDeepCopy<T>(T obj) => JsonMediator.DeserializeObject<T>(JsonMediator.SerializeObject(obj))!;
}
