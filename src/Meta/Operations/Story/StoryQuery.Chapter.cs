/*
 * Asks the script rules which chapter a given total of story points falls in; the points come from
 * the caller, not from the player's state, so other totals can be tried too.
 */
namespace Pexa.Meta.Operations;

public static partial class StoryQuery
{
    public sealed record GetCurrentStoryChapter(int StoryPoints) : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetCurrentStoryChapter, int>
        {
            protected override string GetJsFuncName => "getCurrentStoryChapter";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;

            protected override object GetJsArgs(GetCurrentStoryChapter request) => request.StoryPoints;
        }
    }
}
