/*
 * Supplies the rows of the round's result: a team row holds a collection of players and, if
 * wanted, a label with the team's name, and a player row wraps one RoundResultPlayerModel. Both
 * are poolable, and Type names the pooled component for each. Most properties read the wrapped
 * model at each access, while the labels are built once in the constructor.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

public enum RoundResultPlayerState
{
    Solo,
    Coop,
}

public enum YouMarkStateState
{
    Left,
    Right,
}

public interface IRoundResultPlayerInfoPresentationModel : IPoolablePresentationModel
{
    bool IsPlayerPassed { get; }
    ILabelModel Name { get; }
    string PortraitPath { get; }
    bool IsLocalPlayer { get; }
    RoundResultPlayerState State { get; }
    YouMarkStateState YouMarkStateState { get; }
}

public sealed class RoundResultPlayerInfoPresentationModel(RoundResultPlayerModel player, RoundResultPlayerState state)
    : IRoundResultPlayerInfoPresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.RoundResultPlayerInfo;
    public bool IsPlayerPassed => player.IsWinner;
    /// <summary>
    /// The text is passed as a literal, unlike a team's name, which serves as an alias.
    /// </summary>
    public ILabelModel Name { get; } = LabelModel.Literal(player.Name.Text);
    public string PortraitPath => PortraitOf(player.Skin);
    public bool IsLocalPlayer => player.IsLocalPlayer;
    public RoundResultPlayerState State => state;
    /// <summary>
    /// The side follows from the layout alone, not from who the player is: Solo gives Right, Coop
    /// gives Left.
    /// </summary>
    public YouMarkStateState YouMarkStateState =>
        state == RoundResultPlayerState.Solo ? YouMarkStateState.Right : YouMarkStateState.Left;

    /// <summary>
    /// Static, so that a path can be made from a skin without a row. An Id of 7 gives
    /// "hero_head/7".
    /// </summary>
    public static string PortraitOf(in Skin skin) => $"hero_head/{skin.Id}";
}

public interface IRoundResultTeamInfoPresentationModel : IPoolablePresentationModel
{
    CommonCollectionModel Players { get; }
    bool IsLocalPlayerTeam { get; }

    /// <summary>Null if everybody plays alone.</summary>
    ITeamNameLabelPresentationModel? NameLabel { get; }
}

public sealed class RoundResultTeamInfoPresentationModel(
    CommonCollectionModel players,
    BaseTeamInfo team,
    bool isNamed = true
) : IRoundResultTeamInfoPresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.RoundResultTeamInfo;
    public CommonCollectionModel Players => players;
    public bool IsLocalPlayerTeam => team.LocalPlayerTeam;
    /// <summary>
    /// Decided once at construction: isNamed false leaves it null, so readers must check before
    /// they use the name or colour.
    /// </summary>
    public ITeamNameLabelPresentationModel? NameLabel { get; } =
        isNamed ? new TeamNameLabelPresentationModel(team.TeamName.Text, team.Color) : null;
}

public interface ITeamNameLabelPresentationModel
{
    /// <summary>Alias of the team's name.</summary>
    string Name { get; }
    Color Color { get; }
}

public sealed record TeamNameLabelPresentationModel(string Name, Color Color) : ITeamNameLabelPresentationModel;
