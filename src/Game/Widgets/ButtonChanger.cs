using System.Globalization;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets;

/// <summary>A button with three looks: ready, ready in another way, and not ready; with its progress. Nothing in the game uses it.</summary>
public class ButtonChanger : Component
{
    public Image TargetImage { get; set; } = null!;

    /// <summary>Of the first, second and third look.</summary>
    public Sprite?[] Sprites { get; set; } = new Sprite?[3];
    public Image? SecondImage { get; set; }
    public Sprite?[] SecondSprites { get; set; } = new Sprite?[3];
    public Image? ProgressImage { get; set; }
    public Label? ProgressText { get; set; }
    public Button Button { get; set; } = null!;

    /// <summary>Percent.</summary>
    public int Progress { get; set; }

    public void FirstState() => Show(0, usable: true);
    public void SecondState() => Show(1, usable: true);
    public void ThirdState() => Show(2, usable: false);

    private void Show(int look, bool usable)
    {
        Button.Usable = usable;
        TargetImage.Sprite = Sprites[look];
        if (SecondImage is not null) SecondImage.Sprite = SecondSprites[look];
        ProgressImage?.SetFill(Progress / 100f);
        if (ProgressText is not null) ProgressText.Text = Progress.ToString(CultureInfo.InvariantCulture);
    }
}
