using Orvo.Contract;
using Orvo.Engine.Ui;

namespace Orvo.Game.Garage;

/// <summary>The button of a tuning part in the open list, and what the garage knows about the part.</summary>
public sealed class TunningDetail : Component
{
    /// <summary>The player owns the part, or it costs nothing.</summary>
    public bool buyed { get; set; }
    /// <summary>The part is on the car.</summary>
    public bool active { get; set; }
    public string detailName { get; set; } = "";
    public int price { get; set; }
    public Currency currency { get; set; }

    public Button button { get; set; } = null!;
    public Component lockIconImage { get; set; } = null!;
    public Component activeImage { get; set; } = null!;
    public Component installedImage { get; set; } = null!;
    public Image itemIcon { get; set; } = null!;
    public Label itemNameText { get; set; } = null!;

    public SpecialEvent lockEvent { get; set; }
    public bool LockedByBattlePass { get; set; }
    public bool LockedByCurrentBattlePass { get; set; }
    public bool LockedByCurrentEvent { get; set; }
    public bool LockedByEvent { get; set; }
    public bool IsExclusive { get; set; }

    public void SetActive(bool value)
    {
        activeImage.Object.Active = active = value;
        if (value && buyed) lockIconImage.Object.Active = false;
    }
}
