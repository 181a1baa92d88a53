using Pexa.Generated;

namespace Pexa.Client.UI.BattleUI;

/// <summary>The held item with its remaining charges, and its remaining time in seconds. The default value means empty
/// hands.</summary>
public readonly record struct ItemModel(
    ItemType ItemType,
    ItemProgressBarVisualData VisualData,
    int Charges,
    int MaxCharges,
    float Time,
    float MaxTime
)
{
    public bool ProgressFromTimer => MaxCharges == 0 && MaxTime > 0;
}
