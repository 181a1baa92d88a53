/*
 * Looks up the address of the feedback form in the app settings, first by the requested language,
 * then by the fallback language.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.Operations;

public static partial class LeaveFeedbackQuery
{
    /// <summary>Returns the address of the feedback form for a language; empty if there is none for the fallback
    /// language either.</summary>
    public sealed record GetURL(string Language, string FallbackLanguage) : IQuery<string>
    {
        public sealed class Handler(IAppSettings<LeaveFeedbackLinks> links) : QueryHandler<GetURL, string>
        {
            public override string Handle(GetURL request)
            {
                if (links.Settings.TryGetValue(request.Language, out var url))
                    return url;
                // Reached only if the requested language has no entry. It reuses the same
                // variable, which the failed lookup has reset.
                if (links.Settings.TryGetValue(request.FallbackLanguage, out url))
                {
                    Log.Warning(
                        $"[Feedback] Language \"{request.Language}\" is not supported. Using \"{request.FallbackLanguage}\" ..."
                    );
                    return url;
                }
                // Neither language is configured. The caller gets an empty string rather than an
                // exception and must check for it before opening the address.
                Log.Error("[Feedback] URLS Lookup configuration issue!");
                return "";
            }
        }
    }
}
