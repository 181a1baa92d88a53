/*
 * Reads lookup tables that live in the JavaScript environment: each handler asks the executor for
 * a value by its name and hands over the converter that turns it into a typed dictionary.
 */
using Pexa.Meta.Models.Analytics;

namespace Pexa.Meta.Operations;

public static partial class AnalyticQuery
{
    public sealed record GetAnalyticsEventTypes : IQuery<IReadOnlyDictionary<string, int>>
    {
        public sealed class Handler(IJsExecutor executor, JsConverters converters)
            : QueryHandler<GetAnalyticsEventTypes, IReadOnlyDictionary<string, int>>
        {
            /// <summary>
            /// The string has to match the name on the JavaScript side; the compiler can't check
            /// it. Nothing is cached here, so each query reads the value again.
            /// </summary>
            public override IReadOnlyDictionary<string, int> Handle(GetAnalyticsEventTypes request) =>
                executor.GetValueByName("AnalyticsEventType", converters.KeyValueMapConverter);
        }
    }

    public sealed record GetLogLevelMap : IQuery<IReadOnlyDictionary<int, LogLevelPrototype>>
    {
        public sealed class Handler(IJsExecutor executor, JsConverters converters)
            : QueryHandler<GetLogLevelMap, IReadOnlyDictionary<int, LogLevelPrototype>>
        {
            public override IReadOnlyDictionary<int, LogLevelPrototype> Handle(GetLogLevelMap request) =>
                executor.GetValueByName("LogLevelMap", converters.LogLevels);
        }
    }
}
