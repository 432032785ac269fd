using Autofac;

namespace Orvo.Game.Base;

/// <summary>A service that has something to do at the start: once its scene has woken, and after the services that it was given.</summary>
public interface IInitializable
{
    void Initialize();
}

/// <summary>
/// What the whole run and each scene offer to those who ask by type. Installers fill them. A component asks with a public method
/// <c>Construct</c>, which is called once, before it wakes; parameters with a default may be missing.
/// </summary>
public static class Services
{
    private static readonly Dictionary<Type, Module> ForTheRun = [];
    private static readonly Dictionary<Scene, SceneServices> Known = [];
    private static readonly IContainer Nothing = new ContainerBuilder().Build();

    static Services()
    {
        Scenes.Made += static scene => Of(scene)?.Open();
        Component.Added += static component =>
        {
            if (SceneServices.Meet(component)) Of(component.Object.Scene)?.ServeLater();
        };
        Component.Waking += static component => Of(component.Object.Scene)?.Serve(component);
    }

    /// <summary>Names services that live as long as the game and are offered in every scene. Like recipes of scenes, they are named once.</summary>
    public static void Register(Module installer)
    {
        if (!ForTheRun.TryAdd(installer.GetType(), installer)) return;
        if (Of(Scenes.Lasting) is { } run) run.Add(installer);
    }

    /// <summary>Names services that live as long as the scene that is being made, or is on show. They go before those of the run.</summary>
    public static void Install(params ReadOnlySpan<Module> installers)
    {
        var scene = Scenes.Active;
        var services = Of(scene) ?? Create(scene, static () => Run().Scope);
        foreach (var installer in installers) services.Add(installer);
    }

    /// <summary>A service of the scene on show or of the run, for those who cannot be given it; null when there is none.</summary>
    public static T? Find<T>() where T : class => (Of(Scenes.Active) ?? Run()).Scope.ResolveOptional<T>();

    private static SceneServices? Of(Scene scene) => Known.GetValueOrDefault(scene);

    private static SceneServices Run()
    {
        if (Of(Scenes.Lasting) is { } known) return known;
        var run = Create(Scenes.Lasting, static () => Nothing);
        foreach (var installer in ForTheRun.Values) run.Add(installer);
        return run;
    }

    private static SceneServices Create(Scene scene, Func<ILifetimeScope> above)
    {
        var services = new SceneServices(scene, above, ended: () => Known.Remove(scene));
        Known.Add(scene, services);
        scene.Owns(services);
        return services;
    }
}
