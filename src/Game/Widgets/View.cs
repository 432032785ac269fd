namespace Orvo.Game.Widgets;

/// <summary>What every view offers.</summary>
public interface IView
{
    event Action? OnShown;
    event Action? OnHidden;
    bool IsShown { get; }
    void Show();
    void Hide();
    void SetVisible(bool visible);
    void SetFirst();
    void SetLast();
    void SetOrder(int index);
}

/// <summary>A screen or a part of one, shown and hidden with its object.</summary>
public abstract class View : Component, IView
{
    public event Action? OnShown;
    public event Action? OnHidden;
    public event Action<bool>? OnVisibleChanged;

    /// <summary>Seen by the player: the object and all above it are on.</summary>
    public virtual bool IsShown => Object.ActiveInTree;

    public virtual void Show() => Object.Active = true;
    public virtual void Hide() => Object.Active = false;
    public virtual void SetVisible(bool visible) => Object.Active = visible;

    // Later siblings are drawn over earlier ones.
    public virtual void SetFirst() => Transform.ToFirst();
    public virtual void SetLast() => Transform.ToLast();
    public virtual void SetOrder(int index) => Transform.SiblingIndex = index;

    protected virtual void OnShow() { }
    protected virtual void OnHide() { }

    protected sealed override void OnEnabled()
    {
        OnShow();
        OnShown?.Invoke();
        OnVisibleChanged?.Invoke(true);
    }

    protected sealed override void OnDisabled()
    {
        OnHide();
        OnHidden?.Invoke();
        OnVisibleChanged?.Invoke(false);
    }
}
