namespace Pexa.Meta.PresentationModels;

/// <summary>Durations in the user interface of a match, in seconds.</summary>
public sealed class GamePlayUIStatesConfig
{
    public float ShowShortRoundResultLabelTime = 2;
    public float ShowResultTime = 3;
    public float GoToWinnerScreenTime = 3;
    public float CustomizationWheelButtonCooldown = 1;

    public float ShowFullResultTime => ShowShortRoundResultLabelTime + ShowResultTime;
}
