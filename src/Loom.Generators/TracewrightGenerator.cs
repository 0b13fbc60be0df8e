/*
 * Turns each marked interface into a proxy class in two stages. Read copies what is needed from
 * the symbols into records of text and flags, and ProxyWriter makes the source from these alone,
 * so no symbol is carried to the output step. A written method tells the notifier before and after
 * it calls the real object, while a written property only passes the value on.
 */
using Microsoft.CodeAnalysis;

namespace Loom.Generators;

/// <param name="Type">As it is written in code.</param>
/// <param name="TypeOf">The same as a <c>typeof</c>, by which the method is found at run time; "null" fits every type.</param>
/// <param name="CanBox">Whether the notifier gets its value. Parameters with ref or out and spans can't be boxed.</param>
/// <param name="Way">"ref ", "out ", "in " or nothing.</param>
internal sealed record ProxiedParameterInfo(string Name, string Way, string Type, string TypeOf, bool CanBox);

/// <summary>
/// ReturnValue is null for void. Constraints is finished text that starts with a space, or is
/// empty. Owner is the interface that declares the method, which may be a base of the proxied one.
/// </summary>
internal sealed record ProxiedMethodInfo(string Name, Items<string> TypeParameters, string Constraints,
    ProxiedParameterInfo? ReturnValue, Items<ProxiedParameterInfo> Parameters, string Owner);

internal sealed record ProxiedPropertyInfo(string Name, string Type, bool CanRead, bool CanWrite);

/// <summary>
/// Name lacks the first letter of the interface, so IClock gives ClockProxy in ClockProxy.g.cs;
/// FullName is used where the interface is meant.
/// </summary>
internal sealed record ProxiedInterfaceInfo(string Name, string FullName, Items<ProxiedMethodInfo> MethodInfos,
    Items<ProxiedPropertyInfo> Properties);

/// <summary>Writes a class for each interface with <c>[Proxy]</c>, which hands on every call and tells an <c>INotifier</c> of it.</summary>
[Generator]
public sealed class TracewrightGenerator : IIncrementalGenerator
{
    /// <summary>
    /// Full names work without using directives in the written file, and the question marks of
    /// nullable references keep its signatures equal to those of the interface.
    /// </summary>
    static readonly SymbolDisplayFormat Written = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    public void Initialize(IncrementalGeneratorInitializationContext context) => context.RegisterSourceOutput(
        context.SyntaxProvider.ForAttributeWithMetadataName("Loom.Signals.ProxyAttribute", static (_, _) => true,
            static (found, _) => Read((INamedTypeSymbol)found.TargetSymbol)),
        static (output, info) => output.AddSource($"{info.Name}Proxy.g.cs", new ProxyWriter(info).Write()));

    static ProxiedInterfaceInfo Read(INamedTypeSymbol type)
    {
        // The interface itself goes before its bases, so its own member is the one kept when a
        // base has the same. Members with a default body aren't abstract and are left out.
        var members = type.AllInterfaces.Insert(0, type).SelectMany(t => t.GetMembers()).Where(m => m.IsAbstract).ToArray();
        // Accessors of properties are methods too; asking for ordinary ones keeps them from being
        // written a second time.
        var methods = members.OfType<IMethodSymbol>().Where(m => m.MethodKind == MethodKind.Ordinary).Select(ReadMethod);
        var properties = members.OfType<IPropertySymbol>().Select(p =>
            new ProxiedPropertyInfo(p.Name, p.Type.ToDisplayString(Written), p.GetMethod is not null, p.SetMethod is not null));
        // Members that two interfaces share are written once
        return new(type.Name.Substring(1), type.ToDisplayString(Written),
            new([.. methods.GroupBy(SignatureOf).Select(g => g.First())]),
            new([.. properties.GroupBy(p => p.Name).Select(g => g.First())]));
    }

    /// <summary>
    /// T Get&lt;T&gt;(int id) becomes Get`1(int), so overloads stay apart while the same method
    /// from two interfaces falls together.
    /// </summary>
    static string SignatureOf(ProxiedMethodInfo method) =>
        $"{method.Name}`{method.TypeParameters.Count}({string.Join(", ", method.Parameters.Select(p => p.Type))})";

    /// <summary>
    /// The return value is read like a nameless parameter passed by value, so only its type decides
    /// whether it can be boxed.
    /// </summary>
    static ProxiedMethodInfo ReadMethod(IMethodSymbol method) => new(method.Name,
        new([.. method.TypeParameters.Select(t => t.Name)]), string.Concat(method.TypeParameters.Select(ReadConstraints)),
        method.ReturnsVoid ? null : ReadParameter("", method.ReturnType, RefKind.None),
        new([.. method.Parameters.Select(p => ReadParameter(p.Name, p.Type, p.RefKind))]), method.ContainingType.ToDisplayString(Written));

    static string ReadConstraints(ITypeParameterSymbol type)
    {
        // An unmanaged type parameter also reports the struct constraint, so unmanaged must be
        // asked first.
        string kind = type.HasUnmanagedTypeConstraint ? "unmanaged" : type.HasValueTypeConstraint ? "struct"
            : type.HasReferenceTypeConstraint ? "class" : type.HasNotNullConstraint ? "notnull" : "";
        // C# wants the kind first and new() last. For class, IDisposable and new() the result is "
        // where T : class, global::System.IDisposable, new()"; empty parts are dropped.
        var all = type.ConstraintTypes.Select(t => t.ToDisplayString(Written)).Prepend(kind)
            .Append(type.HasConstructorConstraint ? "new()" : "").Where(c => c != "").ToArray();
        return all.Length == 0 ? "" : $" where {type.Name} : {string.Join(", ", all)}";
    }

    static ProxiedParameterInfo ReadParameter(string name, ITypeSymbol type, RefKind kind)
    {
        string way = kind switch { RefKind.Ref => "ref ", RefKind.Out => "out ", RefKind.In => "in ", _ => "" };
        // Ref-like types such as spans can't become objects, and an out parameter has no value yet
        // when the arguments are collected.
        bool isPlain = kind == RefKind.None && !type.IsRefLikeType;
        // typeof doesn't accept string?, so the annotation is taken off and a format without
        // question marks is used. The typeof ends up in a static field outside the method, where T
        // is unknown, so types that mention a type parameter give "null".
        return new(name, way, type.ToDisplayString(Written),
            isPlain && !MentionsParameter(type) ? $"typeof({type.WithNullableAnnotation(NullableAnnotation.NotAnnotated)
                .ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)})" : "null", isPlain);
    }

    /// <summary>
    /// Looks inside arrays and type arguments: List&lt;T[]&gt; is true through its argument and
    /// then its element, List&lt;int&gt; is false.
    /// </summary>
    static bool MentionsParameter(ITypeSymbol type) => type switch
    {
        ITypeParameterSymbol => true,
        IArrayTypeSymbol array => MentionsParameter(array.ElementType),
        INamedTypeSymbol named => named.TypeArguments.Any(MentionsParameter),
        _ => false,
    };

    sealed class ProxyWriter(ProxiedInterfaceInfo info) : CodeWriter
    {
        protected override void WriteCode()
        {
            Code($$"""
                using Loom.Signals;

                namespace Proxies;

                public sealed class {{info.Name}}Proxy({{info.FullName}} real, INotifier notifier) : {{info.FullName}}
                {
                """);
            foreach (var property in info.Properties)
            {
                // Only accessors that the interface has are written, so one that can only be read
                // gets no set.
                string read = property.CanRead ? $"get => real.{property.Name}; " : "";
                string write = property.CanWrite ? $"set => real.{property.Name} = value; " : "";
                Code($$"""    public {{property.Type}} {{property.Name}} { {{read}}{{write}}}""");
            }
            // The position becomes part of the field's name, method0, method1 and so on, because
            // overloads share their own name.
            for (int i = 0; i < info.MethodInfos.Count; i++) WriteMethod(info.MethodInfos[i], i);
            Code("}");
        }

        void WriteMethod(ProxiedMethodInfo method, int index)
        {
            string types = method.TypeParameters.Count == 0 ? "" : $"<{string.Join(", ", method.TypeParameters)}>";
            // Each type brings its own comma, since the list follows the count of type parameters;
            // without parameters nothing is added.
            string lookup = string.Concat(method.Parameters.Select(p => ", " + p.TypeOf));
            string parameters = string.Join(", ", method.Parameters.Select(p => $"{p.Way}{p.Type} {p.Name}"));
            // The call must repeat ref, out or in, so the word is put before the name here as well
            // as in the signature.
            string arguments = string.Join(", ", method.Parameters.Select(p => p.Way + p.Name));
            // A value that can't be boxed leaves a null in its place, so positions still match the
            // parameters.
            string told = string.Join(", ", method.Parameters.Select(p => p.CanBox ? p.Name : "null"));
            string result = method.ReturnValue is { CanBox: true } ? "result" : "null";
            // The method is looked up once for the class, in a static field, and not on every
            // call. Both messages share one array, filled before the real call, so an assignment
            // to a ref parameter isn't seen in it. If the real method throws, the exception goes
            // to the caller and After isn't reached.
            Code($$"""

                    static readonly System.Reflection.MethodInfo method{{index}} =
                        MethodMessage.Find(typeof({{method.Owner}}), "{{method.Name}}", {{method.TypeParameters.Count}}{{lookup}});
                    public {{method.ReturnValue?.Type ?? "void"}} {{method.Name}}{{types}}({{parameters}}){{method.Constraints}}
                    {
                        object?[] arguments = [{{told}}];
                        notifier.Before(new MethodMessage(method{{index}}, arguments));
                        {{(method.ReturnValue is null ? "" : "var result = ")}}real.{{method.Name}}{{types}}({{arguments}});
                        notifier.After(new ReturnMessage(method{{index}}, arguments, {{result}}));
                """);
            // The result waits in a local until After has been told.
            if (method.ReturnValue is not null) Code("        return result;");
            Code("    }");
        }
    }
}
