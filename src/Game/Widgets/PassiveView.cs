namespace Orvo.Game.Widgets;

/// <summary>Holds the logic of a screen and lives by its view: woken, shown, started, hidden and destroyed with it, in this order.</summary>
public interface IPresenter
{
    void Show();
    void Hide();
    void OnViewStart();
    void OnViewShow();
    void OnViewHide();
    void OnViewDestroy();
    string GetName();
}

/// <summary>
/// A view that knows nothing of the game: it has widgets, and one presenter that fills them and reacts to them.
/// <code>class ClanView : PassiveView&lt;ClanView&gt;; class ClanPresenter : PassiveView&lt;ClanView&gt;.Presenter;</code>
/// </summary>
public abstract class PassiveView<T> : View where T : PassiveView<T>
{
    private Presenter? _presenter;
    private bool _isAwake;

    /// <summary>Gives the view its presenter, before the view wakes. One that makes its own layout does so before <c>base.OnWake</c>.</summary>
    public TPresenter PresentedBy<TPresenter>(Action<TPresenter>? prepare = null) where TPresenter : Presenter, new()
    {
        if (_isAwake) throw new InvalidOperationException($"{Object} is shown already; its {typeof(TPresenter).Name} comes too late.");
        return Object.Add<TPresenter>(presenter =>
        {
            presenter.View = (T)this;
            prepare?.Invoke(presenter);
            _presenter = presenter;
        });
    }

    /// <summary>The presenter if it is of this type, else none.</summary>
    public TPresenter? GetPresenter<TPresenter>() where TPresenter : class => _presenter as TPresenter;

    protected override void OnShow()
    {
        base.OnShow();
        _presenter?.OnViewShow();
    }

    protected override void OnHide()
    {
        base.OnHide();
        _presenter?.OnViewHide();
    }

    /// <summary>Once, after the view was first shown and its presenter started.</summary>
    protected virtual void OnViewStart() { }

    protected override void OnWake()
    {
        _isAwake = true;
        _presenter?.OnViewAwake();
    }

    protected sealed override void OnStart()
    {
        _presenter?.OnViewStart();
        OnViewStart();
    }

    protected override void OnDestroyed()
    {
        _presenter?.OnViewDestroy();
        _presenter = null;
    }

    /// <summary>Gets its life from the view and none from the engine.</summary>
    public abstract class Presenter : Component, IPresenter
    {
        public T View { get; set; } = null!;

        public virtual void OnViewAwake() { }
        public virtual void OnViewStart() { }
        public virtual void OnViewShow() { }
        public virtual void OnViewHide() { }
        public virtual void OnViewDestroy() { }
        public virtual string GetName() => View.Object.Name;
        public virtual void Show() => View.Show();
        public virtual void Hide() => View.Hide();

        public void SetState(bool state)
        {
            if (state) Show();
            else Hide();
        }
    }
}

/// <summary>Several presenters for one view.</summary>
public class CompositePresenter<T> : PassiveView<T>.Presenter where T : PassiveView<T>
{
    public PassiveView<T>.Presenter?[] Presenters { get; set; } = [];

    public override void OnViewStart() => Tell(static presenter => presenter.OnViewStart());
    public override void OnViewShow() => Tell(static presenter => presenter.OnViewShow());
    public override void OnViewHide() => Tell(static presenter => presenter.OnViewHide());
    public override void OnViewDestroy() => Tell(static presenter => presenter.OnViewDestroy());

    private void Tell(Action<PassiveView<T>.Presenter> what)
    {
        foreach (var presenter in Presenters)
            if (presenter is not null) what(presenter);
    }
}

public interface IHandler<in T>
{
    void Handle(T eventData);
}

/// <summary>Passes an event on to several handlers, in their order.</summary>
public sealed class CompositeHandler<T> : IHandler<T>
{
    private readonly IHandler<T>[] _handlers;

    public CompositeHandler(params IHandler<T>[] handlers)
    {
        ArgumentNullException.ThrowIfNull(handlers);
        _handlers = handlers;
    }

    public void Handle(T eventData)
    {
        foreach (var handler in _handlers) handler.Handle(eventData);
    }
}
