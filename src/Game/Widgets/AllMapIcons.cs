using Orvo.Game.Base;

namespace Orvo.Game.Widgets;

/// <summary>A marker that stands in the world of a match: an icon, a light or letters.</summary>
public interface IIconExtension
{
    /// <summary>Nothing calls this for markers in general: <see cref="SetAlpha"/> with 0 hides them.</summary>
    void SetActive(bool value);
    void SetAlpha(float value);
}

/// <summary>All markers that stand in the world of a match, to be faded together.</summary>
public class AllMapIcons : Component
{
    private readonly List<IIconExtension> _icons = [];

    /// <summary>The opacity that makes a sign look this strong over a lit street, where even a half transparent white outshines all behind it.</summary>
    public static float CoverFor(float strength) => strength * strength * strength;

    public void AddIcon(IIconExtension icon) => _icons.Add(icon);
    public void RemoveIcon(IIconExtension icon) => _icons.Remove(icon);

    public void SetAlpha(float value)
    {
        foreach (var icon in _icons) icon.SetAlpha(value);
    }

    protected override void OnWake() => Current<AllMapIcons>.It = this;

    protected override void OnDestroyed() => _icons.Clear();
}
