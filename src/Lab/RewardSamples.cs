using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>Rewards of all kinds, as every table may name them.</summary>
internal static class RewardSamples
{
    [Sample("Garage.Rewards")]
    private static Component Rewards() => Grid(7, 208, 208, 16, 32, "Rewards").OnPanel().Pin(Place.Middle).Holds(
    [
        // A rewarded video is a way to pay, and no reward.
        .. Enum.GetValues<Contract.Currency>().Where(static currency => currency != Contract.Currency.RV)
            .Select(static currency => RewardTile.Make(new Reward(RewardKind.Currency, currency.ToString(), 12500))),
        RewardTile.Make(new Reward(RewardKind.CarPack, OrvoSettings.Economy.Packs[0].id)),
        RewardTile.Make(new Reward(RewardKind.Discount, "TOKARI_AKUMO")),
        RewardTile.Make(new Reward(RewardKind.Car, "HALVREN_PIM")),
        RewardTile.Make(new Reward(RewardKind.Tuning, "Any_discs_6_4")),
        RewardTile.Make(new Reward(RewardKind.Tuning, "Any_vnl_2_1")),
        RewardTile.Make(new Reward(RewardKind.Tuning, "Any_tex_1_2")),
        RewardTile.Make(new Reward(RewardKind.SkinPart, "Male_Cap_2")),
        RewardTile.Make(new Reward(RewardKind.SkinPart, "Female_Costume_2")),
        RewardTile.Make(new Reward(RewardKind.SkinPart, "preset-Male_3")),
        RewardTile.Make(new Reward(RewardKind.Animation, "Dance_4")).With(static tile => tile.Mark(Icon.Check, Theme.Good, isFaded: true)),
        RewardTile.Make(new Reward(RewardKind.Animation, "Emoji_1")).With(static tile => tile.Mark(Icon.Lock, Theme.Muted)),
    ]);
}
