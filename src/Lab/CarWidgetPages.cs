/*
 * Two sample pages, each built by a private method marked Sample that loads or makes its widgets
 * and returns one component; the two share no state.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Car.Performance;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>What belongs to cars and their drivers, alone on a page.</summary>
public static class CarWidgetPages
{
    [Sample("Cars.Signs")]
    private static Component Signs()
    {
        var atlas = Assets.Load<SpriteAtlas>("Career/CareerRank_Atlas")!;
        // The eleven ranks share six frames, because i / 2 + 1 drops the remainder: ranks 0 and 1
        // stand in Frame1, ranks 2 and 3 in Frame2, and rank 10 alone in Frame6.
        return Column(28, 40, across: Align.Start, name: "Signs").Fill().Holds(
            Row(18).Holds([.. Enumerable.Range(1, 16).Select(static i => Picture(Assets.Load<Sprite>($"Emoji/emoji{i}"), 96, 96))]),
            Row(18).Holds([.. Enumerable.Range(0, 11).Select(i => Area(130, 130).Size(130, 130).Holds(
                Picture(atlas[$"Frame{i / 2 + 1}"]).Fill(),
                CareerRank.Make(92).With(badge => badge.SetRankSprite(atlas[$"Rank_{i}"], i * 10)).Pin(Place.Middle)))]),
            Column(10).Holds([.. Enumerable.Range(1, 4).Select(static kind => Row(10).Holds(
                [.. Assets.LoadAll<Sprite>($"Textures/PaintAtlases/Accessory{kind}").Select(static picture => Picture(picture, 104, 104))]))]));
    }

    [Sample("Cars.LightColour")]
    private static Component LightColour()
    {
        var panel = LightningPanel.Make();
        panel.Object.Active = true;
        panel.ShowPicker(true);
        return panel;
    }
}
