using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>Questions about cars, VIP time and gifts whose answer also depends on the player's state.</summary>
public static class RecordExtensions
{
    /// <summary>The silver that the sale of a car brings.</summary>
    public static float GetPrice(this CarInfo car) => car.GetPrice(Catalogue.Now.Cars.GetValueOrDefault(car.carName));

    /// <summary>How this very car came to the player.</summary>
    public static CarPackData.CarPackGroup Origin(this CarInfo car) =>
        car.pack is { } id && OrvoSettings.Economy.Pack(id) is { } pack ? pack.group : CarPackData.CarPackGroup.Shop;

    /// <summary>None before the levels are loaded.</summary>
    public static VIPLevel? GetVIPLevel(this VIP vip) => vip.GetVIPLevel(Passes.Now.VipLevels);

    /// <summary>How much of the way from the reached VIP level to the next one is done.</summary>
    public static float GetVIPProgress(this VIP vip)
    {
        if (Passes.Now.VipLevels is not { } levels || vip.GetVIPLevel() is not { } reached) return 0;
        var at = levels.IndexOf(reached);
        var begins = levels.Take(at + 1).Sum(static level => (long)level.requiredExp);
        return at == levels.Count - 1 ? 1 : Math.Clamp(((long)vip.totalExperience - begins) / (float)levels[at + 1].requiredExp, 0, 1);
    }

    extension(GiftData gift)
    {
        /// <summary>The player sent it himself.</summary>
        public bool IsSender => Identity.Now.Id is { } player && gift.IsSentBy(player);

        /// <summary>The player has bought it, and nobody has it: it was never sent, or has come back.</summary>
        public bool IsLost => gift is { IsSender: true, recipientId.Length: 0 };

        /// <summary>It is for the player, and still wrapped.</summary>
        public bool IsNew => gift is { IsSender: false, isReceive: false };
    }
}
