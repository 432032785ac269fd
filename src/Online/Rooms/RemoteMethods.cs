/*
 * Finds the methods of a component class that may be called from afar, and fits the arguments of a
 * call to them. A sending view needs only NameOf; a receiving one gets the class's table from Of,
 * lets Find choose a form through Fit, checks its From, and then runs it with the fitted
 * arguments. Tables are built by reflection at first use, shared by all components of the class,
 * and not changed afterwards.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>The remote methods of a component class, looked up once for each class.</summary>
internal sealed class RemoteMethods
{
    /// <summary>
    /// Reflection on a class leaves out the private methods of its bases, so the constructor asks
    /// each class for its own.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private static readonly ConcurrentDictionary<Type, RemoteMethods> Known = new();
    private static readonly ConcurrentDictionary<MethodInfo, string> Names = new();
    private readonly Dictionary<string, List<RemoteMethod>> methods = new(StringComparer.Ordinal);

    private RemoteMethods(Type type)
    {
        // Holds base definitions. The walk starts at the most derived class, so an override is met
        // before what it overrides.
        var seen = new HashSet<MethodInfo>();
        for (var at = type; at is not null && at != typeof(Component); at = at.BaseType)
            foreach (var method in at.GetMethods(Own))
            {
                // An override takes the place of what it overrides, and inherits its mark.
                if (!seen.Add(method.GetBaseDefinition()) || method.GetCustomAttribute<RemoteAttribute>(inherit: true) is not { } mark) continue;
                // NameOf must follow the same rule, or calls would not find their method.
                var name = mark.Name ?? method.Name;
                if (!methods.TryGetValue(name, out var forms)) methods[name] = forms = [];
                forms.Add(new RemoteMethod(method, mark));
            }
    }

    public static RemoteMethods Of(Type type) => Known.GetOrAdd(type, static t => new RemoteMethods(t));

    /// <summary>The name under which a method is called from afar.</summary>
    public static string NameOf(MethodInfo method) => Names.GetOrAdd(method, static m =>
        m.GetCustomAttribute<RemoteAttribute>(inherit: true) is { } mark
            ? mark.Name ?? m.Name
            : throw new ArgumentException($"{m.DeclaringType?.Name}.{m.Name} is not marked as remote."));

    /// <summary>The form of the method that takes these arguments, and the arguments as it wants them.</summary>
    public RemoteMethod? Find(string name, object?[] arguments, in CallInfo info, out object?[] fitted)
    {
        fitted = arguments;
        // The view takes null as "not for this component" and asks the next one.
        if (!methods.TryGetValue(name, out var forms)) return null;
        foreach (var form in forms)
            if (form.Fit(arguments, info) is { } fitting)
            {
                fitted = fitting;
                return form;
            }
        return null;
    }
}

internal sealed class RemoteMethod
{
    private readonly MethodInvoker invoker;
    private readonly Type[] parameters;
    private readonly bool[] mayBeNull;
    private readonly bool takesInfo;

    public RemoteMethod(MethodInfo method, RemoteAttribute mark)
    {
        invoker = MethodInvoker.Create(method);
        parameters = [.. method.GetParameters().Select(parameter => parameter.ParameterType)];
        var context = new NullabilityInfoContext();
        // Parameters without nullable annotations count as nullable, too: only a certain NotNull
        // refuses null.
        mayBeNull = [.. method.GetParameters().Select(parameter => context.Create(parameter).WriteState != NullabilityState.NotNull)];
        takesInfo = parameters.Length > 0 && parameters[^1] == typeof(CallInfo);
        (From, IsQuestion) = (mark.From, mark.IsQuestion);
    }

    public Caller From { get; }
    public bool IsQuestion { get; }

    /// <returns>The arguments as the method takes them; null if they don't fit.</returns>
    public object?[]? Fit(object?[] arguments, in CallInfo info)
    {
        // A method with (int, string, CallInfo) takes 3 - 1 = 2 arguments from the sender.
        var count = parameters.Length - (takesInfo ? 1 : 0);
        if (count != arguments.Length) return null;
        // A new array, because the same arguments are tried on other forms and components as well.
        var fitted = new object?[parameters.Length];
        for (var i = 0; i < count; i++)
            if (arguments[i] is null && !mayBeNull[i] || !Values.TryFit(arguments[i], parameters[i], out fitted[i])) return null;
        if (takesInfo) fitted[^1] = info;
        return fitted;
    }

    /// <summary>
    /// Expects the array that Fit returned for this method, with one entry for each parameter. What
    /// the method returns is dropped.
    /// </summary>
    public void Invoke(Component on, object?[] arguments) => invoker.Invoke(on, arguments.AsSpan());
}
