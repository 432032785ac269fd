using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Car.Performance;

// Perks of cards. Some work for good; others while the car carries the crown or the bomb, drifts, flies, is fast or burns nitro.
public sealed partial class Tacom
{
    // Kilometres an hour.
    private const float HighSpeed = 100;

    private static readonly DetailPerk[] BombPerks =
    [
        DetailPerk.BombSilverBoost, DetailPerk.CrownBombBoost2, DetailPerk.BombCrownBoost, DetailPerk.BombCrownNitroBoost, DetailPerk.BombCrownNitroBoost2,
        DetailPerk.BombTempReduce,
    ];

    private static readonly DetailPerk[] CrownPerks =
    [
        DetailPerk.CrownSilverBoost, DetailPerk.CrownBombBoost2, DetailPerk.BombCrownBoost, DetailPerk.BombCrownNitroBoost, DetailPerk.BombCrownNitroBoost2,
        DetailPerk.CrownTempReduce,
    ];

    private static readonly DetailPerk[] NitroPerks = [DetailPerk.NitroTempReduce, DetailPerk.NitroTempReduce2];
    private static readonly DetailPerk[] SpeedPerks = [DetailPerk.HighSpeedNitroBoost, DetailPerk.HighSpeedNitroBoost2];

    private readonly List<DetailPerk> carPerks = [];

    // The perks that are on, with their strength when they were switched on.
    private readonly Dictionary<DetailPerk, float> working = [];

    /// <summary>The share by which the multiplier of a drift grows faster.</summary>
    public float driftComboSpeedPerk { get; private set; }

    /// <summary>The share by which a drift brings more points.</summary>
    public float driftPointsSpeedBoostPerk { get; private set; }

    /// <summary>The share by which nitro pushes harder.</summary>
    public float nitroPowerCoefPerk { get; private set; }

    /// <summary>Extra damping of turns in the air. Jump pads may change it for a while.</summary>
    public float perk210Value { get; set; }

    /// <summary>The driver may turn the car in the air.</summary>
    public bool perk211Value { get; private set; }

    /// <summary>Silver earned by carrying the crown or the bomb. The match pays it in whole hundreds.</summary>
    public float silverBonusForBombCrown { get; set; }

    /// <summary>What a long drift adds to <see cref="sumN"/>.</summary>
    private float driftComboNitro => working.GetValueOrDefault(DetailPerk.DriftComboBoost);

    private float AccelerationBonus => working.GetValueOrDefault(DetailPerk.DriftComboAccelerationBoost)
        + working.GetValueOrDefault(DetailPerk.BombCrownBoost) + working.GetValueOrDefault(DetailPerk.CrownBombBoost2);

    /// <summary>Switches a perk on, if a working card on the car has it. Some perks do their work at once, and nothing stays on.</summary>
    public void EnablePerk(DetailPerk perk)
    {
        if (!carPerks.Contains(perk) || Settings.GetPerk(perk) is not { value: var value, chance: var chance }) return;
        var strength = value * GetPerkCardsCount(perk);
        switch (perk)
        {
            case DetailPerk.BombLooseGuard:
                View?.Call(To.All, "SyncTimeWaitCrownOrBomb", (int)strength);
                break;
            case DetailPerk.CrownTakeGuard:
                View?.Call(To.All, "CrownGuardPerk", (int)strength);
                break;
            // Asked for whenever the car leaves the ground: the engine is cold again.
            case DetailPerk.JumpCooldownBoost:
                Overheat = 0;
                break;
            case DetailPerk.OverheatSilverBoost:
                if (Draw.Int(0, 100) < chance) Earnings.Now.Bring(Currency.SL, (int)value).ByItself();
                break;
            case DetailPerk.CrownSilverBoost or DetailPerk.BombSilverBoost:
                working[perk] = value;
                break;
            case DetailPerk.DriftComboAccelerationBoost:
                working[perk] = strength * Math.Max(0, (drift?.Multiplier ?? 1) - 1);
                ApplyAcceleration();
                break;
            default:
                working[perk] = strength;
                ApplyBonus(perk);
                break;
        }
    }

    public void DisablePerk(DetailPerk perk)
    {
        // Both pay the same silver and end together: the end of a match switches off only the crown's.
        if (perk is DetailPerk.CrownSilverBoost or DetailPerk.BombSilverBoost)
        {
            working.Remove(DetailPerk.CrownSilverBoost);
            working.Remove(DetailPerk.BombSilverBoost);
            return;
        }
        if (working.Remove(perk)) ApplyBonus(perk);
    }

    /// <summary>The cards on the car that have the perk, worn out or not.</summary>
    public byte GetPerkCardsCount(DetailPerk perk) =>
        CarPark.Now.Cars.TryGetValue(carID, out var owned) ? (byte)owned.carInstalledCards.Values.Count(card => card.perk == perk) : (byte)0;

    /// <summary>Tells the player's car who carries the bomb, or who is the hunter.</summary>
    public void OnBombOwnerChanged(IRoomCar bombOwner) => CarryTrophy(bombOwner, BombPerks);

    /// <summary>Tells the player's car who carries the crown, if anybody does.</summary>
    public void OnCrownOwnerChanged(IRoomCar? crownOwner)
    {
        CarryTrophy(crownOwner, CrownPerks);
        if (IsMine && crownOwner is { HasView: true, IsMine: true }) EnablePerk(DetailPerk.CrownTakeGuard);
    }

    private void CarryTrophy(IRoomCar? owner, DetailPerk[] perks)
    {
        if (IsMine) Switch(perks, owner is { HasView: true, IsMine: true });
    }

    private void OnDriftMultiplierChanged(int multiplier)
    {
        const int Combo = 3;
        EnablePerk(DetailPerk.DriftComboAccelerationBoost);
        if (multiplier < Combo) DisablePerk(DetailPerk.DriftComboBoost);
        else if (!working.ContainsKey(DetailPerk.DriftComboBoost)) EnablePerk(DetailPerk.DriftComboBoost);
    }

    /// <summary>Takes over the perks of the cards that work now. What is switched on stays on as long as a card has it.</summary>
    private void TakePerks(ItemSettings[] cards)
    {
        carPerks.Clear();
        carPerks.AddRange(cards.Select(static card => card.perk).Where(static perk => perk != DetailPerk.None));
        foreach (var lost in working.Keys.Except(carPerks).ToArray()) working.Remove(lost);
        driftComboSpeedPerk = Share(DetailPerk.DriftComboSpeed);
        driftPointsSpeedBoostPerk = Share(DetailPerk.DriftPointsSpeedBoost);
        nitroPowerCoefPerk = Share(DetailPerk.NitroPowerBoost);
        perk210Value = carPerks.Contains(DetailPerk.AntiRotation) ? 5 : 0;
        perk211Value = carPerks.Contains(DetailPerk.FlighInControl);

        float Share(DetailPerk perk) => carPerks.Contains(perk) && Settings.GetPerk(perk) is { value: var value } ? value * GetPerkCardsCount(perk) * 0.01f : 0;
    }

    private void WorkPerks(float time)
    {
        Refill(DetailPerk.BombCrownNitroBoost2);
        Refill(DetailPerk.BombCrownNitroBoost);
        Cool(DetailPerk.CrownTempReduce);
        Cool(DetailPerk.BombTempReduce);
        silverBonusForBombCrown += (working.GetValueOrDefault(DetailPerk.CrownSilverBoost) + working.GetValueOrDefault(DetailPerk.BombSilverBoost)) * time;
        Switch(SpeedPerks, car.Speed >= HighSpeed);
        foreach (var perk in SpeedPerks) Refill(perk);
        Switch(NitroPerks, car._boostInput > 1);
        foreach (var perk in NitroPerks) Cool(perk);

        void Refill(DetailPerk perk)
        {
            if (working.TryGetValue(perk, out var strength)) AddNitro(strength * 0.01f * time);
        }

        void Cool(DetailPerk perk)
        {
            if (working.TryGetValue(perk, out var strength)) Overheat = Math.Clamp(Overheat - sumO * strength * 0.01f * time, 0, 100);
        }
    }

    private void Switch(DetailPerk[] perks, bool on)
    {
        foreach (var perk in perks)
            if (!on) DisablePerk(perk);
            else if (!working.ContainsKey(perk)) EnablePerk(perk);
    }

    /// <summary>Lets the car feel a perk that adds to its stats.</summary>
    private void ApplyBonus(DetailPerk perk)
    {
        if (perk is DetailPerk.BombCrownBoost or DetailPerk.CrownBombBoost2) ApplyAcceleration();
        else if (perk is DetailPerk.DriftComboBoost) ApplyN(resetNitro: false);
    }

    private void ApplyAcceleration()
    {
        ApplyA();
        ApplyM();
    }
}
