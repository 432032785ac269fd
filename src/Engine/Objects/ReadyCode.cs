using System.Reflection;
using System.Runtime.CompilerServices;

namespace Orvo.Engine;

/// <summary>Has code compiled beside the game. Otherwise each method is when it first runs, and holds up the frame in which that happens.</summary>
public static class ReadyCode
{
    private const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    public static void Prepare(IEnumerable<Type> types)
    {
        var worker = new Thread(() =>
        {
            foreach (var type in types)
                foreach (var method in type.GetMembers(Own).OfType<MethodBase>())
                    if (CanPrepare(type, method)) RuntimeHelpers.PrepareMethod(method.MethodHandle);
        })
        { IsBackground = true, Name = "Ready code", Priority = ThreadPriority.BelowNormal };
        worker.Start();
    }

    private static bool CanPrepare(Type type, MethodBase method)
    {
        if (type.ContainsGenericParameters || method.ContainsGenericParameters || method.IsAbstract) return false;
        // Preparing a static method may run the static constructor, which belongs to the main loop.
        if (method.IsStatic && type.TypeInitializer is not null && !type.Attributes.HasFlag(TypeAttributes.BeforeFieldInit)) return false;
        return method.GetMethodBody() is not null;
    }
}
