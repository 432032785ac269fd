using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Orvo.Engine;

/// <summary>
/// Compiles code on a thread beside the game. Otherwise each method is compiled when it first runs, which holds up that frame. The published game
/// needs this, too: what the framework does with the game's own value types can't be compiled ahead.
/// </summary>
public static class ReadyCode
{
    private const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Compiles these types and all that they call.</summary>
    public static void Prepare(IReadOnlyCollection<Type> types)
    {
        var worker = new Thread(() => Run(types)) { IsBackground = true, Name = "Ready code", Priority = ThreadPriority.BelowNormal };
        worker.Start();
    }

    internal static void Run(IReadOnlyCollection<Type> types)
    {
        try
        {
            Turn(Vector128<float>.One);
            new Search(types).Run();
        }
        catch (Exception fault)
        {
            // The game runs without it, only less smoothly.
            Log.Fault(fault, "Code could not be made ready");
        }
    }

    // When the game has computed turns for some seconds, the framework replaces the code that does so by a faster one. The sines that this one uses
    // would be compiled in the middle of a frame, had this method not called them before.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Vector128<float> Turn(Vector128<float> angles)
    {
        var (sines, cosines) = Vector128.SinCos(angles);
        return sines * cosines;
    }

    private sealed class Search(IReadOnlyCollection<Type> types)
    {
        private readonly HashSet<Assembly> ownAssemblies = [.. types.Select(static type => type.Assembly)];
        /// <summary>Types of which all methods are taken, whoever calls them.</summary>
        private readonly HashSet<Type> wholeTypes = [];
        private readonly HashSet<MethodBase> known = [];
        private readonly Stack<MethodBase> waiting = [];

        public void Run()
        {
            foreach (var type in types) AddAll(type);
            while (waiting.TryPop(out var method))
            {
                if (CanPrepare(method)) Compile(method);
                foreach (var (called, makesObject) in CalledMethods.Of(method)) Follow(called, makesObject);
            }
        }

        private void Follow(MethodBase called, bool makesObject)
        {
            var type = called.DeclaringType;
            if (type is null || !ownAssemblies.Contains(type.Assembly) && !IsOfValues(called)) return;
            Add(called);
            if (type.TypeInitializer is { } start) Add(start);
            // Objects of a type that is not public are used through its interfaces, so no call names their methods.
            if (makesObject && !type.IsVisible) AddAll(type);
            if (!called.IsGenericMethod) return;
            // An async method hands over its steps as a value of a type that is not public.
            foreach (var argument in called.GetGenericArguments())
                if (argument is { IsValueType: true, IsVisible: false }) AddAll(argument);
        }

        private void AddAll(Type type)
        {
            if (!wholeTypes.Add(type)) return;
            foreach (var method in type.GetMembers(Own).OfType<MethodBase>()) Add(method);
        }

        private void Add(MethodBase method)
        {
            if (!method.ContainsGenericParameters && method.DeclaringType is { ContainsGenericParameters: false } && known.Add(method)) waiting.Push(method);
        }
    }

    private static void Compile(MethodBase method)
    {
        Type[] arguments = [.. method.DeclaringType!.GetGenericArguments(), .. method.IsGenericMethod ? method.GetGenericArguments() : []];
        // A virtual method is passed over unless it was given an address of its own before.
        if (method.IsVirtual) method.MethodHandle.GetFunctionPointer();
        RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments.Length == 0 ? null : Array.ConvertAll(arguments, static argument => argument.TypeHandle));
    }

    private static bool IsOfValues(MethodBase method) => method.DeclaringType!.GetGenericArguments().Any(static type => type.IsValueType)
        || method.IsGenericMethod && method.GetGenericArguments().Any(static type => type.IsValueType);

    private static bool CanPrepare(MethodBase method)
    {
        if (method.IsAbstract || method.GetMethodBody() is null) return false;
        // Preparing a static method may run the static constructor, which belongs to the main loop.
        return !method.IsStatic || method.DeclaringType!.TypeInitializer is null || method.DeclaringType.Attributes.HasFlag(TypeAttributes.BeforeFieldInit);
    }
}
