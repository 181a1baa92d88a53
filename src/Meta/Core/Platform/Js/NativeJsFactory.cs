/*
 * Creates the engine for a tag and equips it with converters that write protobuf lists of loot as
 * objects keyed by id, the form that RuleShapes reads.
 */
using JSBridge;
using JSBridge.V8;
using JsTools;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;
using pexaDTO;

namespace Pexa.Platform.Js.Utils;

/// <summary>Creates script engines that convert loot to the same format in which the rules return it.</summary>
public sealed class NativeJsFactory(IContractResolver contractResolver) : INativeJsEngineFactory
{
    /// <summary>
    /// Each entry names the key first and the value second: currencies of types 1 and 2 with
    /// amounts 50 and 7 become {"1":50,"2":7}. A converter matches just its own RepeatedField type,
    /// so another list type needs its own entry.
    /// </summary>
    static readonly JsonConverter[] LootWriters =
    [
        new RepeatedFieldToJsMapConverter<RoadmapPoints>(points => points.Type, points => points.Amount),
        new RepeatedFieldToJsMapConverter<Currency>(currency => currency.Type, currency => currency.Amount),
        new RepeatedFieldToJsMapConverter<HeroShard>(shard => shard.HeroId, shard => shard.Count),
        new RepeatedFieldToJsMapConverter<HeroCard>(card => card.HeroId, card => card.Count),
        new RepeatedFieldToJsMapConverter<LootHeroToUpgrade>(hero => hero.HeroId, hero => hero.Level),
        new RepeatedFieldToJsMapConverter<Customization>(items => items.Type, items => items.Ids),
    ];

    public INativeJsEngine CreateNativeJsEngine(
        EngineTag engineTag,
        int jsValuePoolSize,
        int jsListPoolSize,
        int jsDictionaryPoolSize
    )
    {
        LogExtensions.CLogBlue($"CreateNativeJsEngine: {engineTag}");
        // Tags without a case of their own get V8. The engines take the value pool size last,
        // though this method takes it first; all sizes are ints, so the compiler wouldn't notice a
        // swap.
        INativeJsEngine engine = engineTag switch
        {
            EngineTag.JavaScriptCore => new JSCEngine(
                jsListPoolSize,
                jsDictionaryPoolSize,
                jsValuePoolSize,
                contractResolver
            ),
            EngineTag.NULLJS => new NullJsEngine(),
            _ => new V8Engine(jsListPoolSize, jsDictionaryPoolSize, jsValuePoolSize, contractResolver),
        };
        engine.AddConverters(LootWriters);
        return engine;
    }
}
