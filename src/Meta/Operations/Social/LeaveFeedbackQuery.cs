using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.Operations;

public static partial class LeaveFeedbackQuery
{
    /// <summary>Empty when neither language has a link.</summary>
    public sealed record GetURL(string Language, string FallbackLanguage) : IQuery<string>
    {
        public sealed class Handler(IAppSettings<LeaveFeedbackLinks> links) : QueryHandler<GetURL, string>
        {
            public override string Handle(GetURL request)
            {
                if (links.Settings.TryGetValue(request.Language, out var url))
                    return url;
                if (links.Settings.TryGetValue(request.FallbackLanguage, out url))
                {
                    Log.Warning(
                        $"[Feedback] Language \"{request.Language}\" is not supported. Using \"{request.FallbackLanguage}\" ..."
                    );
                    return url;
                }
                Log.Error("[Feedback] URLS Lookup configuration issue!");
                return "";
            }
        }
    }
}
