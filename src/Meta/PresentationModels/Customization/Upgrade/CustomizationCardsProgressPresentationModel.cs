namespace Pexa.Meta.PresentationModels;

public interface ICustomizationCardsProgressPresentationModel
{
    /// <summary>Bar of the cards towards the next level. Null at the highest level.</summary>
    IProgressBarPresentationModel? ProgressBarModel { get; }

    /// <summary>The hero's level. Null for a hero with prestige.</summary>
    ILabelModel? LevelLabel { get; }
}

public sealed record CustomizationCardsProgressPresentationModel(
    IProgressBarPresentationModel? ProgressBarModel,
    ILabelModel? LevelLabel
) : ICustomizationCardsProgressPresentationModel;
