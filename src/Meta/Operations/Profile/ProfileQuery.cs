/*
 * Looks up profile items, meaning avatars, frames and backgrounds, together with their previews.
 * Each query calls a script function with the kind of item and, except for the full list, one or
 * more ids. GetProfilePreviewList fetches many previews in one call and keys them by id, while the
 * other handlers leave the call to JsQueryHandler.
 */
using Pexa.Meta.Models.Profile;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.Operations;

public static partial class ProfileQuery
{
    /// <summary>Returns an item of a profile. Id 0 means that the profile was never set, and gives the first
    /// item.</summary>
    public sealed record GetProfileCustomization(CustomizationType Type, int Id) : IQuery<ProfileCustomization>
    {
        public sealed class Handler : JsQueryHandler<GetProfileCustomization, ProfileCustomization>
        {
            protected override string GetJsFuncName => "getProfileCustomizationInfo";

            protected override IJsConverter<ProfileCustomization> GetConverter(JsConverters converters) =>
                converters.ProfileCustomization;

            /// <summary>
            /// An id of 0 becomes 1, and any other id passes unchanged, so 7 stays 7.
            /// </summary>
            protected override object GetJsArgs(GetProfileCustomization request) =>
                new ProfileCustomizationParameter(request.Type, request.Id == 0 ? 1 : request.Id);
        }
    }

    public sealed record GetProfilePreviewSingle(CustomizationType Type, int Id) : IQuery<ProfileCustomizationPreview>
    {
        public sealed class Handler : JsQueryHandler<GetProfilePreviewSingle, ProfileCustomizationPreview>
        {
            protected override string GetJsFuncName => "getProfilePreview";

            protected override IJsConverter<ProfileCustomizationPreview> GetConverter(JsConverters converters) =>
                converters.ProfileCustomizationPreview;

            /// <summary>
            /// The id goes to the script as given; the replacement of 0 in GetProfileCustomization
            /// doesn't apply here.
            /// </summary>
            protected override object GetJsArgs(GetProfilePreviewSingle request) =>
                new ProfileCustomizationParameter(request.Type, request.Id);
        }
    }

    public sealed record GetProfilePreviewList(CustomizationType Type, int[] Ids)
        : IQuery<IReadOnlyDictionary<int, ProfileCustomizationPreview>>
    {
        /// <summary>
        /// Copies the sequence to an array, so that a lazy one is run once although Handle reads
        /// the ids twice.
        /// </summary>
        public GetProfilePreviewList(CustomizationType type, IEnumerable<int> ids)
            : this(type, ids.ToArray()) { }

        /// <summary>
        /// Calls the executor directly, because the result has to be joined with the ids of the
        /// request afterwards.
        /// </summary>
        public sealed class Handler(IJsExecutor executor, JsConverters converters)
            : QueryHandler<GetProfilePreviewList, IReadOnlyDictionary<int, ProfileCustomizationPreview>>
        {
            public override IReadOnlyDictionary<int, ProfileCustomizationPreview> Handle(GetProfilePreviewList request)
            {
                var items = new ProfileCustomizationParameters(request.Type, request.Ids);
                var previews = executor.CallFunction(
                    "getProfilePreviewArray",
                    converters.ProfileCustomizationPreviewArray,
                    items
                );
                // Pairs ids and previews by position, so the script must answer in the order of
                // the ids. Ids 3 and 7 with previews A and B give 3 to A and 7 to B. Zip stops at
                // the shorter side, so ids without a preview are missing from the result. A
                // duplicate id makes ToDictionary throw.
                return request.Ids.Zip(previews).ToDictionary();
            }
        }
    }

    /// <summary>Returns the ids of all items of a kind, whether the player owns them or not.</summary>
    public sealed record GetAllProfileItems(CustomizationType Type) : IQuery<IReadOnlyList<int>>
    {
        public sealed class Handler : JsQueryHandler<GetAllProfileItems, IReadOnlyList<int>>
        {
            protected override string GetJsFuncName => "getAllProfileItems";

            protected override IJsConverter<IReadOnlyList<int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntArray;

            /// <summary>
            /// The function takes the kind as a number, hence the cast.
            /// </summary>
            protected override object GetJsArgs(GetAllProfileItems request) => (int)request.Type;
        }
    }
}
