namespace Orvo.Workshop.Peoplemaking;

/// <summary>A piece of clothing as its designer writes it: content/people/wear.json. Lengths in millimetres unless they are shares.</summary>
internal sealed record GarmentDesign
{
    /// <summary>The pieces it is sewn from: a costume has several.</summary>
    public TopDesign? Top { get; init; }
    public LegsDesign? Legs { get; init; }
    public ShoeDesign? Shoes { get; init; }
    public HairDesign? Hair { get; init; }
}

/// <summary>Shirts, jackets, dresses down to the hips.</summary>
internal sealed record TopDesign
{
    /// <summary>How far the cloth lies off the skin.</summary>
    public float Off { get; init; } = 11;

    /// <summary>How much wider it hangs at the hem, and how much wider the sleeves are.</summary>
    public float Loose { get; init; } = 6;
    public float Wide { get; init; } = 3;

    /// <summary>0 ends at the shoulder, 0.5 at the elbow, 1 at the wrist.</summary>
    public float Sleeves { get; init; } = 0.32f;

    /// <summary>0 ends at the waist, 1 where the legs begin.</summary>
    public float Hem { get; init; } = 0.75f;

    /// <summary>How low the neck is cut; negative climbs up the neck.</summary>
    public float Neck { get; init; } = 8;

    /// <summary>A pointed neck instead of a round one.</summary>
    public bool Pointed { get; init; }
    public float Folds { get; init; } = 2.5f;
    public PanelDesign[] Panels { get; init; } = [];
}

/// <summary>Trousers and shorts.</summary>
internal sealed record LegsDesign
{
    public float Off { get; init; } = 8;
    public float Loose { get; init; } = 5;

    /// <summary>How much wider they end than they begin.</summary>
    public float Flare { get; init; }

    /// <summary>0 ends below the hips, 0.5 at the knee, 1 at the ankle.</summary>
    public float Length { get; init; } = 0.97f;
    public float Folds { get; init; } = 2.5f;
    public PanelDesign[] Panels { get; init; } = [];
}

internal sealed record ShoeDesign
{
    public float Off { get; init; } = 7;

    /// <summary>How far the shaft rises over the ankle.</summary>
    public float Shaft { get; init; } = 10;
    public float Sole { get; init; } = 24;
    public float Heel { get; init; }
    public PanelDesign[] Panels { get; init; } = [];
}

/// <summary>A field of another colour: Cuffs, Hem, Sleeves, Yoke, Stripe, Side, Front, Belt, Sole, Toe.</summary>
internal sealed record PanelDesign(string On, int Color, float Size = 30, float At = 0);
