using Orvo.Game.Base;

namespace Orvo.Game.Widgets;


/// <summary>Makes and wires the presenters and services of a family of screens, as soon as its object wakes.</summary>
public abstract class ViewInstaller : Component
{
    protected abstract void Install();

    /// <summary>Once everything of the scene is installed.</summary>
    protected virtual void Initialize() { }
    protected virtual void Dispose() { }

    protected sealed override void OnWake() => Install();
    protected sealed override void OnStart() => Initialize();
    protected sealed override void OnDestroyed() => Dispose();
}

/// <summary>A part of an installer with a life of its own.</summary>
public interface IControllerInstaller : IInitializable, IDisposable;
