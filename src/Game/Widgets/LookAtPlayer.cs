using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Widgets;

/// <summary>A sign in the world that turns to the player, and hides with the other icons of the map when he wants no signs.</summary>
public class LookAtPlayer : Component, IIconExtension
{
    private AllMapIcons? icons;

    /// <summary>Follows the player's setting for signs.</summary>
    public bool VisibilitySettingDepends { get; set; } = true;

    /// <summary>What is drawn, with its colour in "_Color".</summary>
    public MeshRenderer? Sprite { get; set; }

    public void SetActive(bool value) => Object.Active = value;

    public void SetAlpha(float value)
    {
        Object.Active = value != 0;
        if (value != 0 && Sprite?.Material is { } material) material.Set("_Color", Tint.WithAlpha(value));
    }

    public Color Tint { get; set; } = Color.White;

    protected override void OnStart()
    {
        if (!VisibilitySettingDepends || Current<AllMapIcons>.It is not { } registry) return;
        icons = registry;
        icons.AddIcon(this);
        SetAlpha(Store.Main.GetFloat(SettingKeys.MarkerVisibility, 1));
    }

    protected override void OnFrame()
    {
        if (Camera.Main is not { } eye) return;
        var away = (Transform.Position - eye.Transform.Position) with { Y = 0 };
        if (away.LengthSquared() > 1e-6f) Transform.Rotation = Maths.LookRotation(away);
    }

    protected override void OnDestroyed() => icons.Alive()?.RemoveIcon(this);
}
