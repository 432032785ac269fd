using Orvo.Engine.Input;

namespace Orvo.Game.Widgets;

/// <summary>How many metres a scene is seen, in place of the usual distances: at the shortest and the longest view that a player can choose.</summary>
public class CustomRenderDistances : Component
{
    public float MinClipDistance { get; set; } = 300;
    public float MaxClipDistance { get; set; } = 1000;
}

/// <summary>Now and then another picture greets the player.</summary>
public class FunScreenSaver : Component
{
    private const string ChanceKey = "FunScreenSaverChance";

    public SceneObject Fun { get; set; } = null!;
    public SceneObject Main { get; set; } = null!;
    /// <summary>What falls silent beside the other picture. So far nothing does.</summary>
    public Component? Music { get; set; }

    protected override void OnStart()
    {
        if (!Draw.Chance(Store.Main.GetFloat(ChanceKey))) return;
        Fun.Active = true;
        Main.Active = false;
        if (Music is not null) Music.Enabled = false;
    }
}
