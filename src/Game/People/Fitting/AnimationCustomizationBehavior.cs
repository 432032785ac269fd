using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using static Orvo.Game.Data.OrvoDatabase;

namespace Orvo.Game.People.Fitting;

/// <summary>Dances and gestures. Once the player owns one, his avatar can do it wherever he is on foot.</summary>
internal sealed class AnimationCustomizationBehavior(CharacterShopController shop) : CustomizationBehaviorBase(shop)
{
    public override IReadOnlyList<string> Groups => [.. Kinds.Select(static kind => Texts.GetTextByKey("moves_" + kind.group))];
    // The player can choose another body in this section, too, and has to save it.
    public override bool HasChanges => IsForSale || base.HasChanges;
    public override ItemLock? Lock => IsForSale && TriedMove is { } move
        ? LockOf($"{Shop.SelectedAnimation!.group}_{Shop.SelectedAnimation.id}", move.receivingType) : null;

    private bool IsForSale => Shop.SelectedAnimation is { } tried && !Owns(tried.group, tried.id);

    private CharacterAnimation? TriedMove => Shop.SelectedAnimation is { } tried
        ? Database.GetCharacterAnimation(AnimationType.Outdoor, tried.group, tried.id) : null;

    private static List<AnimationGroup> Kinds => Database.GetCharacterAnimationGroups(AnimationType.Outdoor);

    public override IReadOnlyList<WearOffer> ItemsOf(int group)
    {
        var kind = Kinds[group];
        return [.. kind.animations.Select((move, id) => new WearOffer($"{kind.group}_{id}", WearNames.OfMove(kind.group.ToString(), id), (id + 1).ToString(),
            Owns(kind.group, id) ? [] : [new Price(move.price.currency, move.price.amount)],
            Owns(kind.group, id) ? null : LockOf($"{kind.group}_{id}", move.receivingType),
            move.newItem ? $"anim_{kind.group}_{id}" : null,
            () => Shop.SelectAnimation(kind.group, id)))];
    }

    public override string PictureOf(WearOffer offer) => "AnimationNew/Outdoor/" + offer.Id.Replace('_', '/');

    public override bool IsTried(WearOffer offer) => Shop.SelectedAnimation is { } tried && offer.Id == $"{tried.group}_{tried.id}";
    public override bool IsInstalled(WearOffer offer) => false;

    // When only the body has changed, the player decides about his look, not about the gesture.
    public override string? NameOf(WearOffer? tried) => IsForSale || !HasChanges ? tried?.Name : null;

    public override IReadOnlyList<Price> GetCurrentPrices() =>
        IsForSale && TriedMove is { } move ? [new Price(move.price.currency, move.price.amount)] : [];

    public override Task<bool> ApplyCustomization()
    {
        if (!IsForSale)
        {
            Shop.SaveSkin();
            return Task.FromResult(true);
        }
        var tried = Shop.SelectedAnimation!;
        return Buy(GetCurrentPrices(), () => ServerApi.Character.BuyAnimation($"{tried.group}_{tried.id}"), bought =>
        {
            Wardrobe.Now.Owned!.AnimationDatas.Add(new AnimationData(bought));
            PlayfabController.ReportAppMetricaEvent("BuyCharacterAnimation", "Id", bought);
        });
    }

    public override void Deselect() => Shop.StopCurrentAnimation();

    private static bool Owns(CharacterAnimationGroup group, int id) =>
        Wardrobe.Now.Owned!.AnimationDatas.Exists(known => known.group == group && known.id == id);
}
