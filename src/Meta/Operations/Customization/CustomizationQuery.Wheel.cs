/*
 * Finds the emoji and taunts that can go on the customization wheel, and those the player has put
 * there. The ids and models come from JS functions, with separate queries for each kind.
 * GetWheelCustomizationById chooses between the two model queries by type and returns their common
 * base model. GetEquippedWheelCustomization reads the slots from the player state and sends each
 * through that query.
 */
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.Operations;

public static partial class CustomizationQuery
{
    public sealed record GetAllEmoji : IQuery<IReadOnlyList<int>>
    {
        public sealed class Handler : JsQueryHandler<GetAllEmoji, IReadOnlyList<int>>
        {
            protected override string GetJsFuncName => "getAllEmoji";

            /// <summary>
            /// The function returns bare ids, so the common integer array converter is enough. A
            /// caller gets the models one by one through GetEmojiById.
            /// </summary>
            protected override IJsConverter<IReadOnlyList<int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntArray;
        }
    }

    public sealed record GetAllTaunts : IQuery<IReadOnlyList<int>>
    {
        public sealed class Handler : JsQueryHandler<GetAllTaunts, IReadOnlyList<int>>
        {
            protected override string GetJsFuncName => "getAllTaunts";

            /// <summary>
            /// As with emoji, only ids are returned; GetTauntById turns an id into a model.
            /// </summary>
            protected override IJsConverter<IReadOnlyList<int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntArray;
        }
    }

    public sealed record GetEmojiById(int Id) : IQuery<EmojiModel>
    {
        public sealed class Handler : JsQueryHandler<GetEmojiById, EmojiModel>
        {
            protected override string GetJsFuncName => "getEmojiById";

            protected override IJsConverter<EmojiModel> GetConverter(JsConverters converters) =>
                converters.EmojiConverter;

            protected override object GetJsArgs(GetEmojiById request) => request.Id;
        }
    }

    public sealed record GetTauntById(int Id) : IQuery<TauntModel>
    {
        public sealed class Handler : JsQueryHandler<GetTauntById, TauntModel>
        {
            protected override string GetJsFuncName => "getTauntById";

            protected override IJsConverter<TauntModel> GetConverter(JsConverters converters) =>
                converters.TauntConverter;

            protected override object GetJsArgs(GetTauntById request) => request.Id;
        }
    }

    /// <summary>
    /// An id alone doesn't tell whether it belongs to an emoji or a taunt, so the type has to be
    /// passed with it.
    /// </summary>
    public sealed record GetWheelCustomizationById(int Id, CustomizationWheelType Type) : IQuery<BaseCustomizationModel>
    {
        public sealed class Handler(IMediator mediator)
            : QueryHandler<GetWheelCustomizationById, BaseCustomizationModel>
        {
            /// <summary>
            /// A type without a case here throws, so a new kind of wheel item needs its own model
            /// query and a case in this switch.
            /// </summary>
            public override BaseCustomizationModel Handle(GetWheelCustomizationById request) =>
                request.Type switch
                {
                    CustomizationWheelType.Emoji => mediator.Dispatch(new GetEmojiById(request.Id)),
                    CustomizationWheelType.Taunt => mediator.Dispatch(new GetTauntById(request.Id)),
                    _ => throw new ArgumentOutOfRangeException(nameof(request), request.Type, null),
                };
        }
    }

    /// <summary>Returns the items on the wheel by their position.</summary>
    public sealed record GetEquippedWheelCustomization
        : IQuery<IReadOnlyDictionary<int, (BaseCustomizationModel model, CustomizationWheelType type)>>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<
                GetEquippedWheelCustomization,
                IReadOnlyDictionary<int, (BaseCustomizationModel model, CustomizationWheelType type)>
            >
        {
            /// <summary>
            /// The slots come from a method of the player state that has the same name as this
            /// query. The dictionary is built at once and doesn't follow later changes of the
            /// wheel. A slot at position 2 with taunt 15 becomes key 2 with the model of taunt 15
            /// and the type Taunt. Positions must be unique, because ToDictionary throws on a
            /// duplicate key, and a slot of an unknown type makes the whole query fail.
            /// </summary>
            public override IReadOnlyDictionary<
                int,
                (BaseCustomizationModel model, CustomizationWheelType type)
            > Handle(GetEquippedWheelCustomization request) =>
                state
                    .State.GetEquippedWheelCustomization()
                    .Values.ToDictionary(
                        slot => slot.Position,
                        slot => (mediator.Dispatch(new GetWheelCustomizationById(slot.Id, slot.Type)), slot.Type)
                    );
        }
    }
}
