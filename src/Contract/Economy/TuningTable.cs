namespace Orvo.Contract;

/// <summary>
/// The tuning parts. Shared ones stand in named groups; each car's own parts are lists by kind, number 0 being the stock part.
/// </summary>
public class TuningTable
{
    /// <summary>By kind.</summary>
    public Dictionary<string, TuningGroup[]> Shared = [];
    /// <summary>By kind, the silver that each part costs on a car of class D.</summary>
    public Dictionary<string, int[]> Parts = [];
    /// <summary>How much dearer a car's own parts are, by its class.</summary>
    public Dictionary<string, float> ClassFactor = [];
    /// <summary>
    /// New parts, which carry a mark until the player has looked at them: "acsry_0_5" for each car's own, "Any_vnl_0_11" for a shared one.
    /// </summary>
    public string[] New = [];

    /// <summary>
    /// The group's number in an item's id. Those of rims leave out 1 and 2: items that players still have from these old groups count as group 0.
    /// </summary>
    public static int IdGroup(string kind, int group) => kind == "discs" && group > 0 ? group + 2 : group;

    public bool IsNew(TuningOffer item) => New.Contains(item.Car is null ? item.Id : item.Id[(item.Car.Length + 1)..]);

    public IEnumerable<TuningOffer> Items(IEnumerable<CarModel> models)
    {
        foreach (var (kind, groups) in Shared)
            for (var group = 0; group < groups.Length; group++)
                for (var number = 0; number < groups[group].Prices.Length; number++)
                    yield return new($"Any_{kind}_{IdGroup(kind, group)}_{number}", kind, null, new(groups[group].Currency, groups[group].Prices[number]));

        foreach (var model in models)
            foreach (var (kind, prices) in Parts)
                for (var number = 0; number < prices.Length; number++)
                {
                    var price = (int)MathF.Round(prices[number] * ClassFactor[model.Class] / 100) * 100;
                    yield return new($"{model.Id}_{kind}_0_{number}", kind, model.Id, new(Currency.SL, price));
                }
    }
}

public class TuningGroup
{
    public string Name = "";
    public Currency Currency;
    /// <summary>By item number.</summary>
    public int[] Prices = [];
}

/// <summary>One tuning item. Its kind is also its slot on the car; no car means that it fits all.</summary>
public record TuningOffer(string Id, string Kind, string? Car, CurrencyAmount Price);
