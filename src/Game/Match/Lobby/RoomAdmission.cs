using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>Decides whether a player may enter a match. The answer is null, or the key of the text that tells him why not.</summary>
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

    /// <summary>What keeps a player out of this room. Its password is checked by the service.</summary>
    /// <param name="isMember">He is a member of the club.</param>
    /// <param name="clan">The id of the player's clan.</param>
    public static string? RefusalOf(RoomModel room, CarClass car, bool isFrontDriven, bool isMember, string? clan)
    {
        // Only the clan's own screen lists its rooms, but friends of a member see where he is and may try to join him.
        if (room.Type == RoomType.Clan && room.ClanId != clan) return "noValidClanToJoinRoom";
        if (room.IsPremium && !isMember) return "noPremiumPopUp";
        if (isFrontDriven && GameManager.Modes[room.GameType].IsForSliding) return "noFWDcars";
        var (isAbove, isBelow) = (car > room.UpperClass, car < room.LowerClass);
        if (!isAbove && !isBelow) return null;
        // A room for a single class has a text of its own.
        if (room.UpperClass == room.LowerClass) return "classLockCurrentPopUp";
        return isAbove ? "classLockUpperPopUp" : "classLockLowerPopUp";
    }
}
