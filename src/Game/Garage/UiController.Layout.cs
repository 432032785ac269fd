using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

public sealed partial class UiController
{
    private const float Side = 48, Top = 36, HeaderHeight = 72, Bottom = 40;

    private Component header = null!, space = null!;
    private Label title = null!;

    public Button backButton { get; private set; } = null!;
    public Button shopButton { get; private set; } = null!;
    /// <summary>The player's money.</summary>
    public Component infoPanel { get; private set; } = null!;

    private Component Layout() => Column(name: "Screen").Fill(Side, Top, Side, Bottom).Holds(
        header = Row(20, name: "Header").Height(HeaderHeight).Holds(
            backButton = IconButton(Icon.Back, BackButtonClick, "backButton").AsBack(),
            title = Title().Shadowed(),
            Space(),
            infoPanel = Row(name: "infoPanel"),
            shopButton = IconButton(Icon.Shop, null, "shopButton")),
        space = Area(name: "Space").Grow());

    private void ShowHeader(GarageScreen? screen)
    {
        var shown = screen?.Header ?? Header.None;
        header.Object.Active = shown != Header.None;
        backButton.Object.Active = shown.HasFlag(Header.Back);
        infoPanel.Object.Active = shown.HasFlag(Header.Purse);
        shopButton.Object.Active = shown.HasFlag(Header.Shop);
        title.Text = screen is null ? "" : LocalizationService.Instance.GetTextByKey(screen.Title);
    }
}
