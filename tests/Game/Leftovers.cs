/*
 * Searches the running game breadth first for delegates whose target has been destroyed. Find
 * starts from the static fields of the game's types; Open decides whether a thing is worth a visit
 * and queues it, and Walk takes it from the queue and opens what it holds. FieldsOf and Holds cut
 * the search down by type beforehand, and FieldsOf keeps its results in Known for later calls.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Orvo.Tests.Game;

/// <summary>Finds destroyed objects that still listen to something which the running game holds.</summary>
internal static class Leftovers
{
    /// <summary>
    /// Declared fields only, because reflection does not give a base type's private fields through
    /// the derived type. FieldsOf climbs to the parents itself.
    /// </summary>
    private const BindingFlags Fields = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private static readonly Dictionary<Type, FieldInfo[]> Known = [];

    /// <summary>The methods that still listen, and the path there: "Purse.Changed, Signal.listeners: OldPanel.Show".</summary>
    public static IReadOnlyCollection<string> Find()
    {
        var found = new SortedSet<string>();
        // Compared by reference: cycles end, and two records that are equal but not the same are
        // both visited.
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Queue<(object Thing, string Path)>();
        foreach (var type in AppDomain.CurrentDomain.GetAssemblies().Where(IsGame).SelectMany(static assembly => assembly.GetTypes()))
        {
            // The renderer has no screen here, and reading its fields would make it look for one.
            if (type.ContainsGenericParameters || type.Namespace == typeof(Renderer).Namespace) continue;
            foreach (var field in type.GetFields(Fields | BindingFlags.Static))
                if (!field.IsLiteral && Holds(field.FieldType)) Open(field.GetValue(null), $"{type.Name}.{field.Name}");
        }
        while (open.TryDequeue(out var next)) Walk(next.Thing, next.Path);
        return found;

        void Open(object? thing, string path)
        {
            if (thing is null or string or Pointer or MemberInfo or Assembly or Module or Thread || thing.GetType().IsPrimitive) return;
            // A destroyed object is not searched any further; it is reported only as the target of
            // a delegate. A boxed struct is a new object at each read, so remembering it would be
            // of no use.
            if (thing is IMortal { IsDestroyed: true } || (!thing.GetType().IsValueType && !seen.Add(thing))) return;
            open.Enqueue((thing, path));
        }

        void Walk(object thing, string path)
        {
            // Each listener is judged on its own: an ended one is reported, a living one is
            // searched. A static method may have no target, and Open passes over null.
            if (thing is Delegate called)
            {
                foreach (var listener in called.GetInvocationList())
                {
                    if (HasEnded(listener.Target)) found.Add($"{path}: {listener.Method.DeclaringType?.FullName}.{listener.Method.Name}");
                    else Open(listener.Target, path);
                }
                return;
            }
            if (thing is Array many)
            {
                foreach (var one in many) Open(one, path);
                return;
            }
            // The path starts afresh at a component or scene object. A plain object keeps the path
            // that led to it, so the report names the last owner that is easy to find.
            foreach (var field in FieldsOf(thing.GetType()))
                Open(field.GetValue(thing), thing is Component or SceneObject ? $"{thing.GetType().Name}.{field.Name}" : path);
        }
    }

    private static bool IsGame(Assembly assembly) => assembly.GetName().Name is { } name && name.StartsWith("Orvo.") && !name.StartsWith("Orvo.Tests.");

    // A lambda counts as destroyed with the object whose method wrote it.
    private static bool HasEnded(object? listener) => listener is IMortal { IsDestroyed: true }
        || (listener?.GetType().IsDefined(typeof(CompilerGeneratedAttribute)) == true && listener.GetType().GetFields(Fields | BindingFlags.Instance)
            .Any(field => field.Name.EndsWith("this") && field.GetValue(listener) is IMortal { IsDestroyed: true }));

    /// <summary>The fields that can lead to a listener.</summary>
    private static FieldInfo[] FieldsOf(Type type) => Known.TryGetValue(type, out var known) ? known : Known[type] =
    [
        .. type.GetFields(Fields | BindingFlags.Instance).Where(static field => Holds(field.FieldType)),
        .. type.BaseType is { } parent ? FieldsOf(parent) : [],
    ];

    /// <summary>
    /// A struct counts only if one of its own fields does, so one of three floats is left out, as
    /// is an array of them. Primitives have to be ruled out first: an int has a field of type int,
    /// and the search would not end.
    /// </summary>
    private static bool Holds(Type type) => !type.IsPrimitive && !type.IsEnum && !type.IsPointer && !type.IsByRefLike && type != typeof(string)
        && (!type.IsValueType || FieldsOf(type).Length > 0) && (!type.IsArray || Holds(type.GetElementType()!));
}
