/*
 * Answers questions about pickup skins: which exist, which are the defaults, and which the player
 * owns. The ids and models come from JS functions through GetAllPickupSkins and GetPickupById.
 * GetDefaultPickups and GetPickupModelsByClass build on these two and keep their results in
 * handler fields. The two queries for unlocked skins take the models of a class and test each
 * against the player state with CanWear, so ownership is not part of what is kept.
 */
using Pexa.Meta.Models.Customization;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.Operations;

public static partial class CustomizationQuery
{
    /// <summary>Returns the ids of all skins, by class of pickup.</summary>
    public sealed record GetAllPickupSkins : IQuery<IReadOnlyDictionary<string, IReadOnlyList<int>>>
    {
        public sealed class Handler : JsQueryHandler<GetAllPickupSkins, IReadOnlyDictionary<string, IReadOnlyList<int>>>
        {
            protected override string GetJsFuncName => "getAllPickupSkins";

            protected override IJsConverter<IReadOnlyDictionary<string, IReadOnlyList<int>>> GetConverter(
                JsConverters converters
            ) => converters.AllPickupsConverter;

            /// <summary>
            /// The request carries no data, so the constant true is passed as the argument.
            /// </summary>
            protected override object GetJsArgs(GetAllPickupSkins request) => true;
        }
    }

    public sealed record GetPickupById(int Id) : IQuery<PickupModel>
    {
        public sealed class Handler : JsQueryHandler<GetPickupById, PickupModel>
        {
            protected override string GetJsFuncName => "getPickupSkinById";

            protected override IJsConverter<PickupModel> GetConverter(JsConverters converters) =>
                converters.PickupConverter;

            protected override object GetJsArgs(GetPickupById request) => request.Id;
        }
    }

    /// <summary>Returns the default skins by type of pickup.</summary>
    public sealed record GetDefaultPickups : IQuery<IReadOnlyDictionary<int, PickupModel>>
    {
        [CachedQuery]
        public sealed class Handler(IMediator mediator)
            : QueryHandler<GetDefaultPickups, IReadOnlyDictionary<int, PickupModel>>
        {
            /// <summary>
            /// Null until the first successful call. Later calls to this handler return the same
            /// dictionary instance.
            /// </summary>
            Dictionary<int, PickupModel>? _defaults;

            public override IReadOnlyDictionary<int, PickupModel> Handle(GetDefaultPickups request)
            {
                if (_defaults != null)
                    return _defaults;
                var defaults = new Dictionary<int, PickupModel>();
                foreach (var ids in mediator.Dispatch(new GetAllPickupSkins()).Values)
                {
                    // The models are fetched lazily, and the search below stops at the first
                    // default. With ids 4, 7 and 9, where 7 is the default, 9 is not fetched.
                    var skins = ids.Select(id => mediator.Dispatch(new GetPickupById(id)));
                    // A class without a default skin adds no entry. The key is the PickupType of
                    // the model and not the class name, so if two classes gave the same type, the
                    // later one would replace the earlier.
                    if (skins.FirstOrDefault(skin => skin.IsDefault) is { } found)
                        defaults[found.PickupType] = found;
                }
                // The field is set only after the loop is done, so an exception on the way leaves
                // it null and the next call starts again.
                return _defaults = defaults;
            }
        }
    }

    public sealed record GetPickupModelsByClass(string PickupClass) : IQuery<IReadOnlyList<PickupModel>>
    {
        [CachedQuery]
        public sealed class Handler(IMediator mediator)
            : QueryHandler<GetPickupModelsByClass, IReadOnlyList<PickupModel>>
        {
            /// <summary>
            /// Holds the finished model lists by class name. Unknown classes are not added.
            /// </summary>
            readonly Dictionary<string, List<PickupModel>> _byClass = [];

            public override IReadOnlyList<PickupModel> Handle(GetPickupModelsByClass request)
            {
                if (_byClass.TryGetValue(request.PickupClass, out var known))
                    return known;
                // The spread fetches all models of the class at once, so the stored list no longer
                // depends on the ids or the mediator.
                if (mediator.Dispatch(new GetAllPickupSkins()).TryGetValue(request.PickupClass, out var ids))
                    return _byClass[request.PickupClass] = [
                        .. ids.Select(id => mediator.Dispatch(new GetPickupById(id))),
                    ];
                // An unknown class gives an empty list and not an exception. As it isn't stored,
                // each further request for it looks it up and logs again.
                Log.Error($"There is no pickup class {request.PickupClass}");
                return [];
            }
        }
    }

    /// <summary>Returns the owned skins of a class, without the default skin. The state is read again each time the
    /// result is enumerated.</summary>
    public sealed record GetUnlockedPickupsByType(string PickupType) : IQuery<IEnumerable<int>>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<GetUnlockedPickupsByType, IEnumerable<int>>
        {
            public override IEnumerable<int> Handle(GetUnlockedPickupsByType request)
            {
                // PickupType is used here as the class name, the same key that
                // GetPickupModelsByClass takes.
                foreach (var skin in mediator.Dispatch(new GetPickupModelsByClass(request.PickupType)))
                {
                    // CanWear is true for default skins, so they have to be excluded separately.
                    if (!skin.IsDefault && state.State.CanWear(skin))
                        yield return skin.Id;
                }
            }
        }
    }

    /// <summary>Returns how many skins of a class the player owns, including the default skin.</summary>
    public sealed record GetUnlockedPickupsCountByClass(string PickupClass) : IQuery<int>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<GetUnlockedPickupsCountByClass, int>
        {
            /// <summary>
            /// CanWear lets the default skin count without an unlock. For a class with one default
            /// and four other skins, two of them unlocked, the result is 3, while
            /// GetUnlockedPickupsByType yields 2 ids.
            /// </summary>
            public override int Handle(GetUnlockedPickupsCountByClass request) =>
                mediator
                    .Dispatch(new GetPickupModelsByClass(request.PickupClass))
                    .Count(skin => state.State.CanWear(skin));
        }
    }

    /// <summary>
    /// A default skin needs no unlock entry in the player state, so the state is asked only about
    /// the others.
    /// </summary>
    internal static bool CanWear(this Player player, PickupModel skin) =>
        skin.IsDefault || player.IsCustomizationUnlocked(CustomizationType.PickupSkin, skin.Id);
}
