using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>Whether a player may go where he wants to, or the key of the text that tells him why not.</summary>
public static class RoomAdmission
{
    public const string NeedsClub = "carNeedsClub";
    private const string NeedsClan = "noClanAvailable";

    /// <summary>What keeps the player's car out of every match.</summary>
    public static string? RefusalOf(CarInfo? car)
    {
        if (car is null) return "stCar";
        if (Locks.Of(car.carId, LockedBy.Clan) is not null) return NeedsClan;
        return Locks.Of(car.carId, LockedBy.Club) is not null ? NeedsClub : null;
    }

    /// <summary>Says a refusal in words. The lock of a clan's car knows which clans lend it.</summary>
    public static string Explain(string refusal) =>
        refusal == NeedsClan && CarPark.Now.Current is { } car && Locks.Of(car.carId, LockedBy.Clan)?.Hint is { } hint ? hint
            : LocalizationService.Instance.GetTextByKey(refusal);

    /// <summary>What keeps him out of this room. The password is the service's question.</summary>
    /// <param name="isMember">Of the club.</param>
    /// <param name="clan">The id of his own.</param>
    public static string? RefusalOf(RoomModel room, CarClass car, bool isFrontDriven, bool isMember, string? clan)
    {
        // Friends of a member see where he is.
        if (room.Type == RoomType.Clan && room.ClanId != clan) return "noValidClanToJoinRoom";
        if (room.IsPremium && !isMember) return "noPremiumPopUp";
        if (isFrontDriven && GameManager.Modes[room.GameType].IsForSliding) return "noFWDcars";
        var (isAbove, isBelow) = (car > room.UpperClass, car < room.LowerClass);
        if (!isAbove && !isBelow) return null;
        // A room for one class is told of as that.
        if (room.UpperClass == room.LowerClass) return "classLockCurrentPopUp";
        return isAbove ? "classLockUpperPopUp" : "classLockLowerPopUp";
    }
}
