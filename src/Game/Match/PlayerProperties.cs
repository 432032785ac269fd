using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>
/// What the player tells the others of a room about himself: his car, his avatar, his standing and his clan. They build him from it, and may not change it.
/// </summary>
public static class PlayerProperties
{
    /// <summary>Shows the others the player as he is now. Without a car he has nothing to show yet.</summary>
    public static void UpdatePlayerProps()
    {
        if (TellCar() is not { } table || Wardrobe.Now.Looks is not { } looks) return;
        TellPlayer(table);
        TellAvatar(table, looks.Configs[looks.SelectedId]);
        TellClan(table);
        RoomClient.Current.LocalPlayer.SetProperties(table);
    }

    private static PropertyTable? TellCar()
    {
        if (CarPark.Now is not { Current: { } car } park || !park.Tuning.ContainsKey(car.carId)
            || CarSpawner.ReadCarConfig(car.carName) is null) return null;
        var look = CarLook.Own(car);
        // Only members have coloured smoke. It stays fitted when a membership ends, but is not shown.
        if (Passes.Now.Membership is not { status: true }) look = look with { Smoke = look.Smoke with { Kind = 0 } };
        var table = look.ToProperties();
        table["cc"] = CarClasses.Of(Tacom.CalculateRateStatic(car.carInstalledCards.Values)).ToString();
        return table;
    }

    private static void TellPlayer(PropertyTable table)
    {
        var (player, passes) = (Identity.Now, Passes.Now);
        // In spite of its key this is the name that others see, if the player has one. Nothing in the game reads it.
        table["PlayFabId"] = string.IsNullOrEmpty(player.DisplayName) ? player.Id : player.DisplayName;
        table["daysSC"] = player.DaysSinceCreation;
        table["ping"] = RoomClient.Current.Ping;
        // As players count it, from 1: the last of ten levels has a frame of its own.
        table["popularityLv"] = int.TryParse(Social.Now.Popularity?.FirstOrDefault()?.id, CultureInfo.InvariantCulture, out var popularity) ? popularity + 1 : 0;
        table["careerMedal"] = passes.CareerMedal;
        table["careerLevel"] = passes.CareerLevel;
        table["careerExperience"] = (int)Math.Min(passes.Career?.totalExperience ?? 0, int.MaxValue);
        table["premium"] = passes.Membership is { status: true };
        // Nothing in the game reads it.
        table["premiumWeeksCount"] = 1;
    }

    internal static void TellAvatar(PropertyTable table, CharacterConfig look)
    {
        const int Colors = SkinPart.ColorCount;
        table["selectedSkin"] = (int)look.skinType;
        table["selectedCharacterParts"] = look.SkinParts.Select(static part => $"{part.Group}_{part.PartId}").ToArray();
        table["selectedCharacterTextureIndexes"] = look.SkinParts.Select(static part => part.TextureIndex).ToArray();
        table["selectedCharacterBodyColor"] = look.BodyColor.Take(Colors).Select(Solid).ToArray();
        table["characterOpaqueColors"] = look.SkinParts.SelectMany(static part => part.OpaqueColors.Take(Colors)).Select(Solid).ToArray();
        table["characterTransparentColors"] = look.SkinParts.SelectMany(static part => part.TransparentColors.Take(Colors))
            .Select(static color => new Vector4(color.R, color.G, color.B, color.A)).ToArray();

        static Vector3 Solid(Color color) => new(color.R, color.G, color.B);
    }

    private static void TellClan(PropertyTable table)
    {
        var (clans, versus) = (SocialServices.Now.Clan, SocialServices.Now.Versus.CurrentVersus.CurrentValue);
        var clan = clans.UserClan.CurrentValue;
        table["ClanTag"] = clan?.Name.Value.Tag ?? "";
        table["isClanOwner"] = clans.IsLocalLeader;
        table[InGameClanGetter.CLAN_ID_PROP_KEY] = ContractJson.Write(new InGameClanInfo(clan?.Id ?? "", [.. clan?.Members.Select(static member => member.Id) ?? []],
            versus is null ? null : new(versus.Id, [.. versus.Participants.Select(static clan => new VersusParticipantInfo(clan.Id, clan.Points.Value))])));
    }
}
