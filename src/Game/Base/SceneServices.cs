using System.Collections.Concurrent;
using System.Reflection;
using Autofac;
using Autofac.Core;
using Autofac.Core.Registration;
using Autofac.Core.Resolving.Pipeline;

namespace Orvo.Game.Base;

/// <summary>The container of one scene, and the components that wait there for their services.</summary>
internal sealed class SceneServices(Scene scene, Func<ILifetimeScope> above, Action ended) : IDisposable
{
    private const string Method = "Construct";
    private static readonly ConcurrentDictionary<Type, MethodInfo[]> Wishes = new();

    /// <summary>Of all scenes: a widget is made in one place and shown in another.</summary>
    private static readonly List<Component> Waiting = [];

    private readonly List<Autofac.Module> installers = [];
    private readonly Starter starter = new();
    private ILifetimeScope? scope;
    private bool isServing;
    private bool hasEnded;

    /// <summary>The container. It is built when the scene is made, or when somebody needs it in a scene on show.</summary>
    public ILifetimeScope Scope
    {
        get
        {
            if (!scene.Shown) throw new InvalidOperationException($"The services of {scene.Name} are there once the scene is made.");
            return scope ?? Build();
        }
    }

    public void Add(Autofac.Module installer)
    {
        if (scope is not null) throw new InvalidOperationException($"{installer.GetType().Name} comes too late: the services of {scene.Name} are in use.");
        installers.Add(installer);
        ServeLater();
    }

    /// <summary>The scene is made: everybody in it gets his services before the first one wakes.</summary>
    public void Open()
    {
        Build();
        Serve(static _ => true);
    }

    /// <summary>A newcomer; true when he has wishes. If he is hidden, his maker may not be done with him.</summary>
    public static bool Meet(Component component)
    {
        if (WishesOf(component).Length == 0) return false;
        Waiting.Add(component);
        return true;
    }

    /// <summary>Serves those who are here by the next frame.</summary>
    public void ServeLater()
    {
        if (isServing) return;
        isServing = true;
        // Posted calls come before the components' starts.
        Loop.Post(() =>
        {
            isServing = false;
            if (hasEnded || !scene.Shown) return;
            if (scope is null) Build();
            // Who is hidden among what lasts may be a widget that still has to go to its place.
            Serve(scene == Scenes.Lasting ? IsShown : static _ => true);
            starter.Start();
        });
    }

    /// <summary>A component wakes, and may at once turn to others that are shown with it.</summary>
    public void Serve(Component waking)
    {
        if (scope is null && WishesOf(waking).Length > 0) Build();
        if (Waiting.Count > 0) Serve(IsShown);
    }

    public void Dispose()
    {
        hasEnded = true;
        Waiting.RemoveAll(static component => component.IsDestroyed);
        ended();
        scope?.Dispose();
    }

    private ILifetimeScope Build()
    {
        starter.Scope = scope = above().BeginLifetimeScope(builder =>
        {
            builder.RegisterModule(starter);
            foreach (var installer in installers) builder.RegisterModule(installer);
        });
        // Whoever came before anybody asked for services was not met. All have their turn in the order of the scene.
        Waiting.RemoveAll(component => component.Object.Scene == scene);
        foreach (var root in scene.Roots)
            Waiting.AddRange(root.GetInChildren<Component>(hidden: true).Where(static component => WishesOf(component).Length > 0));
        ServeLater();
        return scope;
    }

    private void Serve(Predicate<Component> isDue)
    {
        // One at a time: whoever gets his services may show others.
        while (Waiting.FindIndex(component => component.Object.Scene == scene && isDue(component)) is >= 0 and var next)
        {
            var component = Waiting[next];
            Waiting.RemoveAt(next);
            if (!component.IsDestroyed) Give(component);
        }
    }

    private void Give(Component component)
    {
        try
        {
            foreach (var wish in WishesOf(component))
                wish.Invoke(component, BindingFlags.DoNotWrapExceptions, null, [.. wish.GetParameters().Select(Find)], null);
        }
        catch (Exception fault)
        {
            Log.Fault(fault, component);
        }
    }

    private object? Find(ParameterInfo wanted)
    {
        if (scope!.ResolveOptional(wanted.ParameterType) is { } service) return service;
        if (wanted.HasDefaultValue) return wanted.DefaultValue;
        throw new InvalidOperationException($"No installer of the scene \"{scene.Name}\" offers {wanted.ParameterType.Name}.");
    }

    // While a branch is being switched on, only its objects' own switches tell which of them will be shown.
    private static bool IsShown(Component component)
    {
        for (var at = component.Transform; at is not null; at = at.Parent)
            if (!at.Object.Active) return false;
        return true;
    }

    private static MethodInfo[] WishesOf(Component component) => Wishes.GetOrAdd(component.GetType(), FindWishes);

    // Those of the base class first; a method that a class overrides stands with its base.
    private static MethodInfo[] FindWishes(Type type) => type == typeof(Component) ? [] :
    [
        .. FindWishes(type.BaseType!),
        .. type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            .Where(static method => method.Name == Method && method.GetBaseDefinition() == method),
    ];

    /// <summary>Makes the services that have something to do at the start, and lets them, in the order in which they were made.</summary>
    private sealed class Starter : Autofac.Module
    {
        private readonly HashSet<Type> eager = [];
        private readonly Queue<IInitializable> made = [];

        public ILifetimeScope? Scope { get; set; }

        public void Start()
        {
            foreach (var service in eager.ToArray()) Try(service, () => Scope!.Resolve(typeof(IEnumerable<>).MakeGenericType(service)));
            eager.Clear();
            while (made.TryDequeue(out var service)) Try(service, service.Initialize);
        }

        protected override void AttachToComponentRegistration(IComponentRegistryBuilder registry, IComponentRegistration registration)
        {
            // What the run's container is told goes on with the scenes' registrations; those are not its own.
            if (Scope is not null) return;
            if (registration.Activator.LimitType.IsAssignableTo(typeof(IInitializable)))
                eager.UnionWith(registration.Services.OfType<TypedService>().Take(1).Select(static service => service.ServiceType));
            registration.PipelineBuilding += (_, pipeline) => pipeline.Use(PipelinePhase.Activation, MiddlewareInsertionMode.StartOfPhase, (context, next) =>
            {
                next(context);
                if (context.Instance is IInitializable service) made.Enqueue(service);
            });
        }

        private static void Try(object who, Action act)
        {
            try
            {
                act();
            }
            catch (Exception fault)
            {
                Log.Fault(fault, who);
            }
        }
    }
}
