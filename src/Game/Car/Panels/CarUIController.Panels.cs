namespace Orvo.Game.Car.Panels;

// The panels that belong to cars. Panels of other parts of the game are asked for by their class.
public sealed partial class CarUIController
{
    private PlayerNamePanel? playerName;
    private EmojiUIPanel? emoji;
    private CongregationIconPanel? congregation;
    private CarUIBooster? booster;
    private BombUIPanelLocalPlayer? bombLocal;
    private BombUIPanelRemotePlayer? bombRemote;
    private CrownUIPanelLocalPlayer? crownLocal;
    private CrownUIPanelRemotePlayer? crownRemote;
    private DriftUIPanelLocalPlayer? drift;
    private HuntUIPanelLocalPlayer? huntLocal;
    private HuntUIPanelRemotePlayer? huntRemote;

    public PlayerNamePanel PlayerNamePanel => Get(ref playerName);
    public EmojiUIPanel EmojiUIPanel => Get(ref emoji);
    public CongregationIconPanel CongregationIconPanel => Get(ref congregation);
    public CarUIBooster CarUIBooster => Get(ref booster);
    public BombUIPanelLocalPlayer BombCarUILocalPanel => Get(ref bombLocal);
    public BombUIPanelRemotePlayer BombUIPanelRemotePlayer => Get(ref bombRemote);
    public CrownUIPanelLocalPlayer CrownUIPanelLocalPlayer => Get(ref crownLocal);
    public CrownUIPanelRemotePlayer CrownUIPanelRemotePlayer => Get(ref crownRemote);
    public DriftUIPanelLocalPlayer DriftUIPanelLocalPlayer => Get(ref drift);
    public HuntUIPanelLocalPlayer HuntCarUILocalPanel => Get(ref huntLocal);
    public HuntUIPanelRemotePlayer HuntUIPanelRemotePlayer => Get(ref huntRemote);

    // Asked for every frame, so that it is looked for only once.
    private T Get<T>(ref T? known) where T : CarUIPanel => known.Alive() ?? (known = GetOrCreatePanelOfType<T>());
}
