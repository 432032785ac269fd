using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Clans.Home;

/// <summary>The clan's own news, as its chat tells them. The key of each text is "clanNews" and the kind.</summary>
internal static class ClanChatNews
{
    public static Color ColorOf(SystemType type) => type switch
    {
        SystemType.Join => Theme.Good,
        SystemType.Leave or SystemType.Kick => Theme.Bad,
        SystemType.RankUp or SystemType.LevelUp or SystemType.BuyLevelAccess => Theme.Gold,
        _ => Theme.Info,
    };

    /// <param name="payload">Names of players as they were then; roles, ranks and cars as the server calls them.</param>
    public static string Write(SystemType type, IReadOnlyList<string> payload)
    {
        string[] words = type switch
        {
            SystemType.BuyLevelAccess => [GetAccess(payload)],
            SystemType.RankUp => [GetRank(payload[0])],
            SystemType.ChangeRole => [payload[0], GetRole(payload[1])],
            _ => [.. payload],
        };
        var text = ClanLabels.Say($"clanNews{type}");
        for (var i = 0; i < words.Length; i++) text = text.Replace($"{{{i}}}", words[i]);
        return text;
    }

    private static string GetAccess(IReadOnlyList<string> access)
    {
        const string Car = nameof(AccessType.Car) + "_";
        if (access is [nameof(AccessType.MembersCount), var places]) return ClanLabels.Say("membersCountDescription").Replace("{0}", places);
        if (!access[0].StartsWith(Car, StringComparison.Ordinal)) return ClanLabels.Say("clanMechanic");
        var pack = access[0][Car.Length..];
        return CarList.Find(OrvoSettings.Economy.Pack(pack)?.GetCarId() ?? pack)?.Name ?? pack;
    }

    private static string GetRole(string name) => SocialServices.Now.MetaData.RoleConfig.GetAllRoles().FirstOrDefault(role => role.Name == name) is { Id: not null } role ? ClanRoles.GetName(role) : name;

    // "Gold 2"
    private static string GetRank(string rank) => rank.Split(' ') is [var rarity, var step] && Enum.TryParse<RankRarity>(rarity, out var known) && int.TryParse(step, out var place)
        ? ClanViewConfig.GetRankTitleFormatted(new(known, place - 1)) : rank;
}
