namespace Orvo.Engine.Ui;

/// <summary>Colours, sizes and spaces of the whole interface.</summary>
public static class Theme
{
    public static readonly Color Ink = Color.Hex("#0D1015");
    public static readonly Color Panel = Color.Hex("#161B23").WithAlpha(0.92f);
    public static readonly Color GlassEdge = Color.White.WithAlpha(0.09f);
    public static readonly Color Raised = Color.Hex("#212936");
    public static readonly Color Line = Color.Hex("#303B4A");
    public static readonly Color Text = Color.Hex("#F3F6FA");
    public static readonly Color Muted = Color.Hex("#9DABBD");
    public static readonly Color Disabled = Color.Hex("#5B6878");
    public static readonly Color Accent = Color.Hex("#FF7A1A");
    public static readonly Color AccentDark = Color.Hex("#C9540A");
    public static readonly Color Gold = Color.Hex("#E9B724");
    public static readonly Color Silver = Color.Hex("#C8D3E0");
    public static readonly Color Event = Color.Hex("#FF900F");
    public static readonly Color Premium = Color.Hex("#9B6BFF");
    public static readonly Color Good = Color.Hex("#35C989");
    public static readonly Color Bad = Color.Hex("#FF4B5C");
    public static readonly Color Info = Color.Hex("#35B4FF");

    private static readonly Color[] Rarities = [Color.Hex("#8FA1B5"), Info, Gold, Color.Hex("#FF4B9E")];

    // Sizes of texts.
    public const float Small = 22;
    public const float Normal = 28;
    public const float Caption = 36;
    public const float Title = 52;
    public const float Big = 88;

    /// <summary>The least height of what can be pressed.</summary>
    public const float Touch = 64;
    public const float MainTouch = 84;
    public const float PanelRadius = 12;
    public const float CardRadius = 8;
    public const float Gap = 16;

    /// <summary>How much lighter a control is under the mouse.</summary>
    public const float HoverLight = 0.06f;
    /// <summary>How much darker it is while it is pressed.</summary>
    public const float PressDark = 0.14f;

    /// <summary>How much of the world shines through a panel.</summary>
    public const float Glass = 0.36f;

    /// <summary>The slant of buttons and bars, ten degrees: so far to the side for each unit up.</summary>
    public const float Lean = 0.176f;

    /// <summary>Seconds that a change takes: quick for a widget, calm for a panel.</summary>
    public const float Quick = 0.18f;
    public const float Calm = 0.3f;

    public static Color Rarity(int rank) => Rarities[Math.Clamp(rank, 0, Rarities.Length - 1)];
}
