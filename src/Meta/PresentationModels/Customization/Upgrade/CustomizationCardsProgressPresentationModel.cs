namespace Pexa.Meta.PresentationModels;

public interface ICustomizationCardsProgressPresentationModel
{
    /// <summary>The cards towards the next level; null at the highest.</summary>
    IProgressBarPresentationModel? ProgressBarModel { get; }

    /// <summary>Null for a hero with prestige.</summary>
    ILabelModel? LevelLabel { get; }
}

public sealed record CustomizationCardsProgressPresentationModel(
    IProgressBarPresentationModel? ProgressBarModel,
    ILabelModel? LevelLabel
) : ICustomizationCardsProgressPresentationModel;
