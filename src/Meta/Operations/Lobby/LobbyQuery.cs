/*
 * Asks the rule scripts what the lobby should advertise. The handler first gets the active gacha
 * banners through the mediator, then passes only their ids to the script, whose answer is
 * converted to banner models.
 */
using Pexa.Meta.Models.Lobby;

namespace Pexa.Meta.Operations;

public static class LobbyQuery
{
    /// <summary>Returns what the lobby advertises for the gacha banners that are active.</summary>
    public sealed record GetActivityBannersInfo : IQuery<IReadOnlyList<ActivityBannerItemModel>>
    {
        public sealed class Handler(IMediator mediator)
            : JsQueryHandler<GetActivityBannersInfo, IReadOnlyList<ActivityBannerItemModel>>
        {
            protected override string GetJsFuncName => "getActivityBannerInfo";

            protected override IJsConverter<IReadOnlyList<ActivityBannerItemModel>> GetConverter(
                JsConverters converters
            ) => converters.ActivityBannerItemCollectionConverter;

            /// <summary>
            /// The ids keep the order of the gacha query. Without active banners the script is
            /// still called, with an empty list.
            /// </summary>
            protected override object GetJsArgs(GetActivityBannersInfo request) =>
                new ActivityBannerInfoParameters([
                    .. mediator.Dispatch(new GachaQuery.GetAllActiveGachaQuery()).Select(banner => banner.Id),
                ]);
        }
    }
}

/// <summary>
/// The script finds the list by this lower-case member name.
/// </summary>
[JsArgument]
public readonly record struct ActivityBannerInfoParameters(JsList<int> currentGachas);
