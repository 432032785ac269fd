using Orvo.Game.Base;

namespace Orvo.Game.Garage.Rewards;

/// <summary>What clothes and moves are called. Things without names of their own, such as faces, go by their kind and number.</summary>
public static class WearNames
{
    private static LocalizationService Texts => LocalizationService.Instance;

    /// <param name="group">"Cap".</param>
    /// <param name="id">Its place in the group, from 0.</param>
    public static string OfWear(string group, int id) => Of("wear_", group, id);

    public static string OfMove(string group, int id) => Of("moves_", group, id);

    private static string Of(string kind, string group, int id) =>
        Texts.HasKey($"{group}_{id}") ? Texts.GetTextByKey($"{group}_{id}") : $"{Texts.GetTextByKey(kind + group)} {id + 1}";
}
