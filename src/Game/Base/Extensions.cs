namespace Orvo.Game.Base;

/// <summary>Small helpers for lists, layers and transforms.</summary>
public static partial class Extensions
{
    /// <summary>Puts the text's first letter in lower case, wherever it stands in the text.</summary>
    public static string BeginLower(this string value) => value.Length == 0 ? value : value.Replace(value[0], char.ToLowerInvariant(value[0]));

    public static void MultiplyScale(this Transform transform, float scale)
    {
        if (scale < 0) throw new ArgumentOutOfRangeException(nameof(scale), "Scale cannot be negative.");
        transform.LocalScale *= scale;
    }

    /// <summary>Puts an object and everything below it on a layer.</summary>
    public static void SetLayerRecursively(this SceneObject go, int layer)
    {
        go.Layer = layer;
        foreach (var child in go.Transform.Children) child.Object.SetLayerRecursively(layer);
    }

    /// <summary>Adds the values of an enumeration that the table lacks.</summary>
    public static void FillDefaults<TEnum, TValue>(this IDictionary<TEnum, TValue> dictionary) where TEnum : struct, Enum
    {
        foreach (var value in Enum.GetValues<TEnum>()) dictionary.TryAdd(value, default!);
    }

    public static int FindIndex<T>(this IReadOnlyList<T> array, T obj)
    {
        if (obj is null) return -1;
        for (var i = 0; i < array.Count; i++)
            if (EqualityComparer<T>.Default.Equals(array[i], obj)) return i;
        return -1;
    }

    public static List<T> AddAtIndex<T>(this List<T> values, T value, int index)
    {
        values.Insert(index, value);
        return values;
    }

    /// <summary>Takes an element to another place; those between close up.</summary>
    public static List<T> MoveElement<T>(this List<T> values, int movableIndex, int targetIndex)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(targetIndex, values.Count);
        var element = values[movableIndex];
        values.RemoveAt(movableIndex);
        values.Insert(targetIndex, element);
        return values;
    }

    public static List<T> MoveElement<T>(this List<T> values, T element, int targetIndex)
    {
        var index = values.IndexOf(element);
        if (index < 0) throw new ArgumentException("The list does not hold the element.", nameof(element));
        return values.MoveElement(index, targetIndex);
    }

    public static void ShuffleList<T>(this IList<T> array)
    {
        for (var i = 0; i < array.Count - 1; i++)
        {
            var other = Draw.Int(i, array.Count);
            (array[i], array[other]) = (array[other], array[i]);
        }
    }
}
