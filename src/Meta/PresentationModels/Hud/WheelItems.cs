using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.PresentationModels;

/// <summary>Finds the items of the wheel by id. The ids come from the match server, whose rules may
/// be newer: an unknown id gives null.</summary>
public static class WheelItems
{
    public static EmojiModel? FindEmoji(this IMediator mediator, int id) =>
        mediator.Dispatch(new CustomizationQuery.GetAllEmoji()).Contains(id)
            ? mediator.Dispatch(new CustomizationQuery.GetEmojiById(id))
            : null;

    public static BaseCustomizationModel? FindWheelItem(this IMediator mediator, int id, CustomizationWheelType type)
    {
        var isKnown = type switch
        {
            CustomizationWheelType.Emoji => mediator.Dispatch(new CustomizationQuery.GetAllEmoji()).Contains(id),
            CustomizationWheelType.Taunt => mediator.Dispatch(new CustomizationQuery.GetAllTaunts()).Contains(id),
            _ => false,
        };
        return isKnown ? mediator.Dispatch(new CustomizationQuery.GetWheelCustomizationById(id, type)) : null;
    }
}
