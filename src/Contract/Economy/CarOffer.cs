namespace Orvo.Contract;

/// <summary>A car model as content/cars/list.json names it.</summary>
public class CarModel
{
    public string Id = "";
    public string Make = "";
    public string Name = "";
    /// <summary>Its body in a few words, such as "boxy saloon".</summary>
    public string Kind = "";
    /// <summary>The year in which it came out.</summary>
    public int Era;
    /// <summary>From D to S. The parts of a higher class cost more.</summary>
    public string Class = "";
    public WheelType Drive;
    /// <summary>0 for a small car, 1 for a usual one, 2 for a big one.</summary>
    public int Size;
}

/// <summary>What a car model costs, and how it comes from the shop. One currency only; none at all means that it isn't sold.</summary>
public class CarOffer
{
    public string Id = "";
    public int SL;
    public int GL;
    /// <summary>The stats of each of its stock cards: acceleration, nitro, overheating and control.</summary>
    public int[] Card = [];
    public string Paint = "";
    public string Rims = "";

    public bool IsForSale => SL > 0 || GL > 0;

    public CurrencyAmount Price => GL > 0 ? new(Currency.GL, GL) : new(Currency.SL, SL);

    /// <summary>The silver that the car's sale brings, without the cards on it.</summary>
    public double SalePrice(DetailRates rates) => rates.sellCarCoef * (GL > 0 ? GL / 2 * DetailRates.SilverPerGold : SL / 2);

    /// <summary>The car as it leaves the works: on the stand, in pictures, and when its buyer gets it.</summary>
    public CarInstanceTuning Stock() => new()
    {
        paint = new Paint { color = Paint },
        glass = new Glass { alpha = 1, color = "080A0C" },
        discs = new Disks { front = StockRims(), rear = StockRims() },
    };

    private Paintable StockRims() => new() { paint = new Paint { type = (int)PaintType.Metallic, color = Rims } };
}
