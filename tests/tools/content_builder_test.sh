#!/usr/bin/env bash
# Usage: content_builder_test.sh BUILDER REFUSALS
set -euo pipefail
builder=$1 refusals=$2
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cd "$work"

fail() {
  echo "$*"
  exit 1
}

# Usage: refuses PATH WORDS. The build must stop with one line that begins with the source's path and the words.
refuses() {
  ! said=$("$builder" sources built 2>&1) || fail "It took $1, and did not say: $2"
  [[ $said == "content/$1: $2"* && $said != *$'\n'* ]] || fail "Not \"$2\" for $1, but: $said"
}

# Usage: holds PATH BYTES
holds() {
  [[ $(<"built/$1") == "$2" ]] || fail "$1 holds: $(<"built/$1")"
}

mkdir -p sources/{assets,grids,scenes,scripts/lib,resources/scripts,libraries,shipped,tables,action_data,texts,shaders,manifests}
mkdir -p sources/files/data/filter_words
tr '|' '\t' >sources/texts/text-table.tsv <<'END'
key|text|used for
1|one|
2|one|
3|坏蛋|
4||
5|{1:0.0} {{2}} {0}|
6|<a b="\'">&@{1}|
7|../{|
658|English|
11347|words/|
11352|plain.txt|
452|rows/|
453|lua/|
629|Gen|
630|made/|
11293|libs/|
110027|/back.jpg|
110002|.u|
110003|.mk|
110023|made|
110024|all.mk|
110028|pack|
110029|.zip|
110030|.pkg|
110035|patched|
110036|new.mk|
110034|list.mk|
169|_told|
170|kind|
171|stuff|
172|moves|
173|tree|
583|Loader|
11188|.folder.u|
167|Font${0}$Wide.u|
168|Font${0}$Plain.u|
11191|Shader.folder.u|
11193|told/|
11203|Moves|
11204|Clip|
11205|Mesh|
11206|Solid|
11207|Look|
11208|Skin|
11209|Dust|
11210|Land|
11211|Knob|
11213|Light|
11217|body|
11218|land|
11117|maps/|
11118|.safe|
110006|.walk|
20000|Icons/all.json|
END
tr '|' '\t' >sources/texts/text-table-rules.tsv <<'END'
rule|keys|value
equal|1,2|
differ|1,3,4|
nonempty|1,3|
literal|1,2|one
length|3|2
format|5|1
format|1|-1
END
printf 'key\ttext\tused for\n@{1}\tA & B\t\n' >sources/texts/ui-language.tsv
printf 'library\tclasses\nGenA\t\n@{1}.lib\tA,@{2}\n' >sources/libraries/libraries.tsv
echo '{"red": "#FF0000"}' >sources/assets/palette.json
cat >sources/shaders/bundled.json <<'END'
{"Lit": {"floats": {"_Edge": 0}, "colors": {"_Color": [1, 1, 1, 1]}, "vectors": {"_Wind": [0, 0, 0, 0]}, "textures": ["_MainTex"]},
 "Dull": {"like": "Lit", "colors": {}, "floats": {"_Dust": 1}}}
END
echo '{"Glow": {}}' >sources/shaders/built_in.json
printf 'asset\tstorage\n' >sources/manifests/storage.tsv
printf 'pack\tlevel\tnecessary\n' >sources/manifests/packs.tsv
printf 'asset\tpack\tsubstitute\n' >sources/manifests/packed_assets.tsv
printf '%s = 12345678\n' downloadKey resBytes indexBytes >sources/resources/secrets.txt

# Only what has changed is written, and what has no source goes.
echo 'return 1' | tee sources/scripts/lib/one.lua >sources/resources/scripts/two.lua
echo '{}' | tee sources/resources/box.json >sources/files/loose.json
"$builder" sources built
script=built/resources/scripts/two.text
cmp sources/resources/scripts/two.lua $script

before=$(stat --format=%i $script)
rm sources/resources/box.json sources/files/loose.json
"$builder" sources built
[[ $(stat --format=%i $script) == "$before" ]] || fail "It wrote a file that had not changed."
[[ ! -e built/resources/box.template && ! -e built/files/loose.json ]] ||
  fail "It kept what has no source any more."

# The two tables, and texts named by their ids.
grep -qF '<t6>&lt;a b=&quot;\'"'"'&quot;&gt;&amp;@{1}</t6>' built/resources/a10001.text || fail "Text 6 is not there."
holds resources/English.text $'<texts>\n  <one>A &amp; B</one>\n</texts>'

echo '@{6}' | tee sources/resources/marks.txt sources/files/marks.{json,xml,bin} >/dev/null
echo '@{1}@{3} @@{1} @ {1}' >'sources/files/@{11347}@{1}.xml'
echo 'rascal@{1}' >sources/files/data/filter_words/shield_words.txt
"$builder" sources built
holds files/words/one.xml 'one坏蛋 @{1} @ {1}'
holds files/words/plain.txt 'rascal@{1}'
holds files/marks.bin '@{6}'
diff - <(cat built/resources/marks.text built/files/marks.{json,xml}) <<'END'
<a b="\'">&@{1}
<a b=\"\\'\">&@{1}
&lt;a b=&quot;\&apos;&quot;&gt;&amp;@{1}
END

# What is read by name lies loose, and in the first package. Equal sources give equal bytes.
echo '{"width": 258, "height": 9}' >sources/shipped/LoadingBg.picture
"$builder" sources built
"$builder" sources again
diff -r built/StreamingAssets again/StreamingAssets
holds files/lua/lib/one.lua 'return 1'
holds libraries/made/GenA ''
holds libraries/one.lib $'A\none'
[[ -s built/StreamingAssets/pack.zip ]] || fail "There is no first package."
holds StreamingAssets/made/list.mk $'all.mk\nshader.folder.u'
[[ $(od -An -v -tx1 built/StreamingAssets/back.jpg | tr -d ' \n') == ffd8*ffc000110800090102*ffd9 ]] ||
  fail "The picture has another size."

# A shape becomes a mesh, wherever its node stands.
echo '{"shape": ["box 1 1 1 red"], "name": "box"}' >sources/resources/box.json
printf '{"children": [%s]}' "$(<sources/resources/box.json)" >sources/scenes/box.json
"$builder" sources built
box=$(<built/resources/box.template)
[[ $box == '{"name":"box","components":[{"type":"MeshRenderer","fields":{"mesh":{"name":"box","colors":[[1,0,0,1]],'* ]] ||
  fail "The box became: $box"
holds resources/box.scene "{\"children\":[$box]}"

# An asset becomes a bundle that refers to no other. Its references become entries, by the keys of the texts.
mkdir -p sources/assets/Hut
while IFS=';' read -r path description; do
  echo "$description" >"sources/assets/Hut/$path.json"
done <<'END'
Wall.png;{"width": 2, "height": 2, "color": "red"}
Knob.sprite;{"width": 2, "height": 2}
Creak.anim;{"length": 1}
Any.base.controller;{"clips": [{"name": "open"}]}
Door.controller;{"controller": "Hut/Any.base.controller", "clips": {"open": "Hut/Creak.anim"}}
Wall.mat;{"shader": "Lit", "_MainTex": "Hut/Wall.png", "_Edge": 0.5, "_Color": "red", "_Wind": [0, 1, 0, 2], "keywords": ["WET"], "renderQueue": 2450}
Rock.prefab;{"shape": ["box 1 1 1 red"], "children": [{"name": "Top", "shape": ["box 1 1 1 red"], "children": [{"name": "Moss", "shape": ["box 1 1 1 red"], "components": [{"type": "SkinnedMeshRenderer"}]}]}]}
Cat.prefab;{"shape": ["tail", "paw_left ball 1 1 1 red"]}
Rocks.prefab;{"children": [{"name": "Top", "shape": ["box 1 1 1 red"]}, {"name": "Top", "shape": ["box 2 1 1 red"]}]}
Doll.prefab;{"children": [{"name": "body", "shape": ["hip"]}, {"name": "belt", "shape": ["on hip ball 1 1 1 red"]}]}
Wet.shader;{"colors": {"_Tint": [1, 1, 1, 1]}}
Wet.mat;{"shader": "Wet", "_Tint": [0, 0.5, 1, 1]}
Lamp.prefab;{"components": [{"type": "MeshRenderer", "fields": {"sharedMaterials": ["Default-Diffuse"]}}]}
Yard.engine;{}
END
cat >sources/assets/Hut/Hut.prefab.json <<'END'
{"components": [
  {"type": "Animator", "fields": {"controller": "Hut/Door.controller", "avatar": {"name": "own"}}},
  {"type": "LegacyAnimation", "fields": {"defaultClip": "Hut/Creak.anim", "cullingType": 2}},
  {"type": "MeshRenderer", "fields": {
    "mesh": "Hut/Rock.prefab", "sharedMaterials": ["Hut/Wall.mat", null, "Default-Diffuse"], "lightmapIndex": "Noon"}}],
 "children": [
  {"children": [{"components": [{"type": "MeshRenderer", "fields": {"sharedMaterials": [{"shader": "Glow"}]}}]}]},
  {"components": [
    {"type": "MeshCollider", "fields": {"mesh": "Hut/Rock.prefab/Top"}},
    {"type": "SkinnedMeshRenderer", "fields": {"mesh": "Hut/Rock.prefab/Top/Moss"}},
    {"type": "ParticleRenderer", "fields": {"meshes": ["Hut/Rock.prefab", "Hut/Rock.prefab/Top"]}},
    {"type": "Terrain", "fields": {"layers": [{"texture": "Hut/Wall.png", "tileSize": [2, 3], "metallic": 0.5}],
                                   "lightmapIndex": "Noon", "lightmapScaleOffset": [2, 2, 0, 1]}},
    {"type": "Animator", "fields": {"avatar": "Hut/Rock.prefab"}},
    {"type": "Button", "fields": {"transition": {"mode": "Sprites", "sprites": {"pressed": "Hut/Knob.sprite"}}}}]}]}
END
cp sources/assets/Hut/{Hut,Old}.prefab.json
printf 'asset\tstorage\nHut/Wall.mat\tpackage\nHut/Old.prefab\tassembleOnInst\n'\
'Hut/Lamp.prefab\tdescription\nHut/Knob.sprite\texternal\n' >sources/manifests/storage.tsv
"$builder" sources built
diff - <(grep -aoE '"kind":"tree".*' 'built/StreamingAssets/made/hut$old_told.prefab.u' | sed -E 's/(:|,)\[("|\[)/\1\n[\2/g') <<'END'
"kind":"tree","prefab":"Hut$Old.prefab.u","assembleOnInst":true,"settings":{"0":
[["Moves","Hut$Door_told.controller.u",""],
["Clip","Hut$Creak.anim.u","2"],
["Mesh","Hut$Rock.prefab.u",""],
["Look","MeshRenderer","Hut$Wall_told.mat.u","","Default-Diffuse"],
["Light","body","Noon","1","1","0","0"]],"3":
[["Solid","Hut$Rock.prefab.u","Top"],
["Skin","Hut$Rock.prefab.u","Top/Moss"],
["Dust","Hut$Rock.prefab.u","","Hut$Rock.prefab.u","Top"],
["Land","Hut$Wall.png.u;2,3;0,0;0.5,0;"],
["Light","land","Noon","2","2","0","1"],
["Moves","","Hut$Rock.prefab.u"],
["Knob","Button","","Hut$Knob.sprite.u",""]]}}
END
diff - <(grep -ao '{"components".*' 'built/StreamingAssets/made/hut$old.prefab.u' | sed 's/,{"type"/\n&/g') <<'END'
{"components":[{"type":"Animator","fields":{"avatar":{"name":"own"}}}
,{"type":"LegacyAnimation","fields":{"cullingType":2}}
,{"type":"MeshRenderer","fields":{}}],"children":[{"children":[{"components":[{"type":"MeshRenderer","fields":{"sharedMaterials":[{"shader":"Glow"}]}}]}]},{"components":[{"type":"MeshCollider","fields":{}}
,{"type":"SkinnedMeshRenderer","fields":{}}
,{"type":"ParticleRenderer","fields":{}}
,{"type":"Terrain","fields":{}}
,{"type":"Animator","fields":{}}
,{"type":"Button","fields":{"transition":{"mode":"Sprites","sprites":{}}}}]}]}
END
hut=$(grep -ao '{"components".*' 'built/StreamingAssets/made/hut$hut.prefab.u')
[[ $hut == '{"components":[{"type":"AssetBridge","fields":{"entries":[{"asset":"Moves","tokens":["Hut$Door_told.controller.u",""]},'*']}},{"type":"Animator","fields":{"avatar":{"name":"own"}}},'* ]] ||
  fail "The hut became: $hut"
has() {
  grep -qaF "$2" "built/$1" || fail "$1 lacks: $2"
}
has 'StreamingAssets/made/hut$door_told.controller.u' '{"objects":[{"name":"Door_told","kind":"text",'
has 'StreamingAssets/made/hut$door_told.controller.u' \
  '{"kind":"moves","controller":"Hut$Any.base.controller.u","clipKeys":[["open","Hut$Creak.anim.u"]]}'
holds 'files/told/hut$wall_told.mat' '{"kind":"stuff","shader":"Shader$Lit.u","propertyList":['\
'["TexEnv","_MainTex","Hut$Wall.png.u","0","0","1","1"],["Float","_Edge","0.5"],["Color","_Color","1","0","0","1"],'\
'["Vector","_Wind","0","1","0","2"],["Keywords","","WET"],["RQ","2450"]]}'

# The manifest has each bundle that an asset needs once, and its own last.
has StreamingAssets/made/all.mk '{"assetMemoryDict":{"Loader":8,"Shader.folder.u":8,"Hut$Any.base.controller.u":0,'
has StreamingAssets/made/all.mk '"Hut$Wall_told.mat.u":168,'
has StreamingAssets/made/all.mk '"Hut/Old.prefab":["Hut$Any.base.controller.u","Hut$Creak.anim.u",'\
'"Hut$Door_told.controller.u","Hut$Rock.prefab.u","Shader.folder.u","Hut$Wall.png.u","Hut$Wall_told.mat.u",'\
'"Hut$Knob.sprite.u","Hut$Old.prefab.u","Hut$Old_told.prefab.u"]'

has StreamingAssets/made/all.mk '"Hut/Lamp.prefab":["Shader.folder.u","Hut$Lamp.prefab.u","Hut$Lamp_told.prefab.u"]'
has 'StreamingAssets/made/hut$lamp_told.prefab.u' '"prefab":"Hut$Lamp.prefab.u","settings":{"0":[["Look",'
has StreamingAssets/made/all.mk '"Hut$Yard.engine.u":8}'
has StreamingAssets/made/all.mk '"Hut$Knob.sprite.u":136,'

# A shader lies with all others. One that is like another has what it does not replace.
has StreamingAssets/made/shader.folder.u '{"floats":{"_Dust":1},"colors":{},"vectors":{"_Wind":[0,0,0,0]},"textures":["_MainTex"]}'
has StreamingAssets/made/shader.folder.u '{"name":"Wet","kind":"shader",'
has StreamingAssets/made/all.mk '"Hut/Wet.shader":["Shader.folder.u"]'
has 'StreamingAssets/made/hut$wet_told.mat.u' '"shader":"Shader$Wet.u","propertyList":[["Color","_Tint","0","0.5","1","1"]]'

# Sprites in a folder share a texture. They and the fonts have keys, which a control names by their paths.
echo '{"Tick": {"width": 4, "height": 2, "border": [1, 0, 2, 1], "drawing": ["box 4 2 red"]}, "Dot": {"width": 1, "height": 1}}' \
  >sources/assets/Hut/Signs.folder.json
echo '{}' | tee sources/assets/MicrosoftYaHei{,_unicode}.ttf.json >/dev/null
echo '{"components": [{"type": "TMPAssets", "fields": {"fontMatrials": [{"name": "Ink", "shader": "Glow"}]}}]}' \
  >sources/assets/Hut/Letters.prefab.json
cat >sources/assets/Hut/Sign.prefab.json <<'END'
{"components": [
  {"type": "TextWrapper", "fields": {"fontKey": "MicrosoftYaHei.ttf"}},
  {"type": "TextWrapper", "fields": {"fontKey": "MicrosoftYaHei_unicode.ttf"}},
  {"type": "ImageWrapper", "fields": {"spriteKey": "Hut/Signs.folder/Dot", "materialKey": "Hut/Wet.mat"}},
  {"type": "TextMeshWrapper", "fields": {"fontKey": "Hut/Letters.prefab", "materialKey": "Ink"}},
  {"type": "InlineSpriteManager", "fields": {"spriteAssetKey": "Hut/Signs.folder"}},
  {"type": "ButtonWrapper", "fields": {"transition": {"mode": "Sprites", "sprites": {"pressed": "Hut/Signs.folder/Tick"}}}}]}
END
"$builder" sources built
has 'StreamingAssets/made/hut$signs.folder.u' \
  '{"texture":"Sheet","cut":{"rect":[1,1,4,2],"pivot":[0.5,0.5],"border":[1,0,2,1]}}'
has 'StreamingAssets/made/font${0}$wide.u' '{"name":"MicrosoftYaHei_unicode","kind":"font",'
has 'StreamingAssets/made/hut$sign.prefab.u' '"fontKey":"Font${0}$Plain.u"'
has 'StreamingAssets/made/hut$sign.prefab.u' '"fontKey":"Font${0}$Wide.u"'
has 'StreamingAssets/made/hut$sign.prefab.u' '"tokens":["ButtonWrapper","","Hut$Signs$Tick.u",""]'
has 'StreamingAssets/made/hut$sign.prefab.u' '"spriteKey":"Hut$Signs$Dot.u","materialKey":"Hut$Wet_told.mat.u"'
has 'StreamingAssets/made/hut$sign.prefab.u' '"fontKey":"Hut$Letters.prefab.u","materialKey":"Ink"'
has 'StreamingAssets/made/hut$sign.prefab.u' '"spriteAssetKey":"Hut$Signs$SpriteAsset.u"'
has StreamingAssets/made/all.mk '"Hut/Sign.prefab":["Font${0}$Wide.u","Hut$Signs.folder.u","Shader.folder.u",'\
'"Hut$Wet_told.mat.u","Hut$Letters.prefab.u","Hut$Sign.prefab.u"]'

# Beside the table of atlases, a folder of sprites is one. Its sprites lose what is clear around them.
mkdir sources/assets/Icons
echo '{"Leaf": {"width": 8, "height": 6, "drawing": ["at -1 1 box 4 2 red"]},'\
' "Plate": {"width": 9, "height": 3, "border": [1, 0, 1, 0], "drawing": ["box 3 1 red"]}}' >sources/assets/Icons/Herbs.folder.json
echo '{"Mist": {"width": 5, "height": 7}, "Arch": {"width": 40, "height": 40, "drawing": ["stroke 4 -16 0 -6 12 6 12 16 0 red"]}}' \
  >sources/assets/Icons/Air.folder.json
echo '{"Rain": ["Old.prefab", "0", "0", "1", "1", "1", "1"]}' >'sources/assets/@{20000}.json'
"$builder" sources built
has 'StreamingAssets/made/icons$all.json.u' '{"Rain":["Old.prefab","0","0","1","1","1","1"],"Mist":["Icons/Air.prefab","0","0","5","7","5","7"],"Arch":["Icons/Air.prefab","2","4","36","18","40","40"],'\
'"Leaf":["Icons/Herbs.prefab","1","1","4","2","8","6"],"Plate":["Icons/Herbs.prefab","0","0","9","3","9","3"]}'
has 'StreamingAssets/made/icons$herbs.folder.u' '{"texture":"Sheet","cut":{"rect":[12,1,4,2],'
has 'StreamingAssets/made/icons$herbs.prefab.u' '"spriteKeyTemplate":"Icons$Herbs${0}.u"'
has StreamingAssets/made/all.mk '"Icons/Herbs.prefab":["Icons$Herbs.folder.u","Icons$Herbs.prefab.u"]'
has StreamingAssets/made/all.mk '"Icons/all.json":["Icons$all.json.u"]'

# A plain text takes a named one as it is, and JSON escapes it.
echo '@{6}' >sources/assets/Hut/Note.txt
echo '{"name": "@{6}", "shape": ["like Hut/Rock.prefab"]}' >sources/assets/Hut/Pebble.prefab.json
"$builder" sources built
has 'StreamingAssets/made/hut$note.txt.u' $'<a b="\\\'">&@{1}'
has 'StreamingAssets/made/hut$pebble.prefab.u' $'{"name":"<a b=\\"\\\\\'\\">&@{1}","components":'

# A skinned object keeps its renderer.
has 'StreamingAssets/made/hut$rock.prefab.u' '[{"type":"SkinnedMeshRenderer","fields":{"mesh":{"name":"Moss",'

# Bundles lie among the loose files, too, but not in the first package.
cmp built/{StreamingAssets,files}/made/'hut$rock.prefab.u'
cp built/StreamingAssets/pack.zip earlier.zip
echo '{"length": 2}' >sources/assets/Hut/Creak.anim.json
"$builder" sources built
cmp earlier.zip built/StreamingAssets/pack.zip

# A config table becomes its file, with no marks filled. Neither its XML nor the decoder's log is left anywhere.
echo '<t><r><id_i>7</id_i><path_s>[@{1}@]</path_s></r></t>' >sources/tables/video.xml
mkdir temporary
TMPDIR=$work/temporary "$builder" sources built
cmp built/files/rows/video.pbuf <(printf '\x06\0\0\0\x08\x07\x08\0\x08\x09\x08\x07\x12\x05<{1}>')
! cmp -s {built,again}/StreamingAssets/pack.zip || fail "The table is not in the first package."
left=$(find built -name video.xml && find . -name '*Log*' && find temporary -mindepth 1)
[[ -z $left ]] || fail "It left: $left"

# A drawing of the ground becomes two grids, column by column and from south to north.
printf 'origin 7 258\n.+#\n~^.\n' >sources/grids/yard.txt
"$builder" sources built
cmp built/files/maps/yard.walk <(printf '\x03\0\x02\0\x07\0\x02\x01\x04\0\x01\0\0\x02')
cmp built/files/maps/yard.safe <(printf '\x03\0\x02\0\x07\0\x02\x01\x01\x01\x01\0\x01\x01')

# Action data becomes its file. An event has the fields of its bases, and a zero that reads back is taken.
cat >sources/action_data/ACTDataSkill.json <<'END'
{"0": {"ID": 7,
  "PostEffectFXList": [{"EffectType": "GodRay", "EndFloatArray": [0, 2], "Delay": 0}],
  "TriggerVisualFXList": [{"EventIndex": 3, "TriggerFXType": "OnAir", "Slot": "@{1}", "Perfabs_H_Name": null,
                           "LocationReal": {"x": -0.0, "y": 0.5}}]}}
END
cp built/StreamingAssets/pack.zip earlier.zip
"$builder" sources built
bytes=(
  0a54 0800 1250 0807 108f4e 1d0000803f 25cdcc4c3f 2801            # the key, and the skill with its defaults
  ba010c 5802 6d00000000 6d00000040                                # the post effect
  c2012d ea0624 d20c03 c80201                                      # the trigger's own part
  85010000803f 9a0105650000003f a201036f6e65 aa0100 b20104626f6479 # that of any effect
  0801 100d 2003                                                   # that of any event
)
made=$(od -An -v -tx1 built/files/data/pbufs/ACTDataSkill.pbuf | tr -d ' \n')
[[ $made == "$(printf %s "${bytes[@]}")" ]] || fail "The skills' file holds: $made"
! cmp -s earlier.zip built/StreamingAssets/pack.zip || fail "The action data is not in the first package."
rm sources/action_data/ACTDataSkill.json

# A patch holds its files as the first package does, but for the names of loose ones. What is served as one file
# is packed, and its digest filled in.
cat >sources/resources/VersionInfo.xml <<'END'
<c><ProgramVersion>1</ProgramVersion><ResourceVersion>1.0</ResourceVersion><GameLoaderVersion>1</GameLoaderVersion>
<ProgressBarBgVersion>1</ProgressBarBgVersion></c>
END
mkdir -p sources/patches/{1.1/{scripts,assets,resources},1.2/assets} sources/server/{pictures.pkg,game.apk}
echo 'return 2' >sources/patches/1.1/scripts/one.lua
echo 'The marsh.' | tee sources/assets/Sign.txt >sources/patches/1.2/assets/Sign.txt
echo 'The gate.' >sources/patches/1.1/assets/Sign.txt
echo 'The ford.' >sources/patches/1.1/assets/Ford.txt
echo '{"width": 8, "height": 8}' | tee sources/server/{pictures.pkg,game.apk}/back.picture >/dev/null
printf '<c>${md5 /%s} ${size /%s}</c>' pictures.pkg game.apk >sources/server/cfg.xml
"$builder" sources built
patch=built/server/patches/package1.0-1.1.pkg
names_in() {
  grep -aoE '(lua|made|patched)/[.a-z]+[.](lua|mk|u)' "$1" | sort -u | tr '\n' ' '
}
[[ $(names_in $patch) == 'lua/one.lua patched/ford.txt.u patched/new.mk patched/sign.txt.u ' ]] ||
  fail "The patch holds: $(names_in $patch)"
[[ $(names_in built/server/patches/package1.1-1.2.pkg) == 'patched/sign.txt.u ' ]] ||
  fail "The next patch holds more than it changes."
grep -q "c=\"4\">$(md5sum $patch | cut -c-32)<" built/server/patches/list.xml || fail "The list has another patch."
holds server/cfg.xml "<c>$(md5sum built/server/pictures.pkg | cut -c-32) $(stat --format=%s built/server/game.apk)</c>"

# A pack has what only its own assets need, as far as nothing else names it. The package keeps all bundles.
for coat in Fur Ice Snow; do echo '{"shader": "Lit", "_MainTex": "Hut/Wall.png"}' >sources/assets/Hut/$coat.mat.json; done
wearing() {
  echo '{"components": [{"type": "MeshRenderer", "fields": {"sharedMaterials": ["Hut/Ice.mat", "'"$1"'"]}}]}'
}
wearing Hut/Fur.mat >sources/assets/Hut/Bear.prefab.json
wearing Hut/Snow.mat >sources/assets/Hut/Fox.prefab.json
echo '{"length": 1}' >sources/assets/Hut/Growl.ogg.json
echo 'return "Hut/Snow.mat"' >sources/scripts/snow.lua
printf 'far/north\t40\tyes\nfoxes\t5\tno\n' >>sources/manifests/packs.tsv
printf '%s\t%s\t%s\n' Hut/Bear.prefab far/north Hut/Cat.prefab Hut/Growl.ogg far/north '' \
  Hut/Fox.prefab foxes Hut/Cat.prefab >>sources/manifests/packed_assets.tsv
echo '<c>${md5 /packs/AddtiveResourceList.xml}</c>' >sources/server/packs.xml
"$builder" sources built
north=(built/server/packs/far\$north_*.pkg) foxes=(built/server/packs/foxes_*.pkg)
bundles_in() {
  grep -aoE 'hut[$][_a-z]+[.][a-z]+[.]u' "$1" | sort -u | tr '\n' ' '
}
[[ $(bundles_in "${north[0]}") == 'hut$bear.prefab.u hut$fur_told.mat.u hut$growl.ogg.u ' ]] ||
  fail "The bears' pack holds: $(bundles_in "${north[0]}")"
[[ $(bundles_in "${foxes[0]}") == 'hut$fox.prefab.u ' ]] || fail "The foxes' pack holds: $(bundles_in "${foxes[0]}")"
[[ -s 'built/StreamingAssets/made/hut$fox.prefab.u' && -s 'built/files/made/hut$fox.prefab.u' ]] ||
  fail "The package lacks what lies in a pack."
digest=$(md5sum "${north[0]}" | cut -c-32)
[[ ${north[0]} == *"/far\$north_$digest.pkg" ]] || fail "The pack has another digest than ${north[0]}."
row_of() {
  tr -d ' \n' <"built/server/packs/$1" | grep -o "<record><id_i>$2<.*" | sed 's#</record>.*##'
}
[[ $(row_of AddtiveResourceList.xml 1) == "<record><id_i>1</id_i><PackageName_s>far/north</PackageName_s><Md5_s>$digest</Md5_s>"\
"<IsNecessary_i>1</IsNecessary_i><Level_i>40</Level_i><FileSize_i>$(stat --format=%s "${north[0]}")</FileSize_i>" ]] ||
  fail "The list of packs has: $(row_of AddtiveResourceList.xml 1)"
[[ $(row_of AddtiveResourceList.xml 2) == *'<IsNecessary_i>0</IsNecessary_i>'* ]] || fail "The foxes are necessary."
[[ $(row_of ResourceMapping.xml 3) == '<record><id_i>3</id_i><SourcePath_s>Hut/Fox.prefab</SourcePath_s>'\
'<PackageName_s>foxes</PackageName_s><TargetPath_s>Hut/Cat.prefab</TargetPath_s>' ]] ||
  fail "The list of substitutes has: $(row_of ResourceMapping.xml 3)"
holds server/packs.xml "<c>$(md5sum built/server/packs/AddtiveResourceList.xml | cut -c-32)</c>"

# What an editor on Windows has saved is built as if it were from here.
cp -r sources windows
find windows -type f ! -name '*.bin' -exec sed -i -z 's/^/\xEF\xBB\xBF/; s/\n/\r\n/g' {} +
cp -r built plain
"$builder" windows built
for folder in StreamingAssets files resources; do diff -r {plain,built}/$folder; done

# Only the entity definitions stay as they are, since the servers compare their digest. A patch is enciphered, but
# its directory tells the size of each file.
mkdir -p windows/{,patches/1.1/}files/data/entity_defs
printf '\xEF\xBB\xBF<a/>\r\n' | tee windows/{,patches/1.1/}files/data/entity_defs/A.xml >/dev/null
"$builder" windows built
cmp {windows,built}/files/data/entity_defs/A.xml
LC_ALL=C grep -qaP '\x09\0{3}.{18}data/entity_defs/A\.xml' $patch || fail "The patch has other definitions."

# Each row: a source, the line that is added to it, and what the builder must say.
"$refusals" sources <<'END' || fail "It took a mistake, or said something else."
texts/text-table-rules.tsv;equal|1,2,3|;line 9: equal 1,2,3: text 3 breaks it
texts/text-table-rules.tsv;differ|1,3,2|;line 9: differ 1,3,2: text 2 breaks it
texts/text-table-rules.tsv;nonempty|1,4|;line 9: nonempty 1,4: text 4 breaks it
texts/text-table-rules.tsv;literal|1|One;line 9: literal 1: text 1 breaks it
texts/text-table-rules.tsv;length|3|6;line 9: length 3: text 3 breaks it
texts/text-table-rules.tsv;format|5|2;line 9: format 5: text 5 breaks it
texts/text-table-rules.tsv;format|7|-1;line 9: format 7:
texts/text-table-rules.tsv;similar|1,2|;line 9: similar 1,2: there is no such rule
texts/text-table-rules.tsv;equal|1|3;line 9: equal 1: it takes no value
texts/text-table-rules.tsv;differ|1,99|;line 9: differ 1,99: the text table has no id 99
texts/text-table.tsv;3|again|;line 55: the id 3 is there twice
texts/text-table.tsv;eight|text|;line 55:
texts/text-table.tsv;8|text;line 55: it needs 3 cells and has 2
texts/text-table.tsv;8|text\r|;line 55: it holds a control character
texts/ui-language.tsv;one|again|;line 3: the key one is there twice
texts/ui-language.tsv;two words|text|;line 3: the key "two words" cannot be a tag
scripts/unknown.lua;@{99};the text table has no id 99
scripts/open.lua;@{1;"@{1" names no text
files/@{7};;files/../{ is no plain path
resources/a10001.txt;;resources/a10001.text is made twice
resources/cut.json;{"name":;
scenes/a.json;{"shape": ["box 1 1 1 pink"]};line 1: "box 1 1 1 pink": "pink" is neither a word of shapes nor a colour
scenes/a.json;{"children": [{"shape": ["at 1 box 1 1 1 red"]}]};line 1: "at 1 box 1 1 1 red": "at" does not take 1 numbers
scenes/a.json;{"shape": ["lathe 1 0 1 red"]};line 1: "lathe 1 0 1 red": "lathe" does not take 3 numbers
scenes/a.json;{"shape": ["box 1 0 1 red"]};line 1: "box 1 0 1 red": a solid has no size of 0
scenes/a.json;{"shape": "box 1 1 1 red"};line 1: "shape":"box 1 1 1 red": it must be a list
scenes/a.json;{"shape": ["box 1 1 1"]};line 1: "box 1 1 1": a line needs a solid and a colour
scenes/a.json;{"shape": ["box 1 1 1 red ball 1 1 1"]};line 1: "box 1 1 1 red ball 1 1 1": ball is too much
scenes/a.json;{"shape": ["hip",\n"at 1 0 0 box 1 1 1 red at 2 0 0"]};line 2: "at 1 0 0 box 1 1 1 red at 2 0 0": "at" is there twice
scenes/a.json;{"shape": ["hip",\n"on hop box 1 1 1 red"]};line 2: "on hop box 1 1 1 red": there is no bone "hop"
scenes/a.json;{"shape": ["hip", "hip at 1 0 0"]};line 1: "hip at 1 0 0": there is another bone "hip"
scenes/a.json;{"shape": ["arm_left", "hand on arm_left"]};line 1: "hand on arm_left": it hangs on arm_left, so its name needs "_left"
scenes/a.json;{"shape": ["hip ball 1 1 1 red"], "components": [{"type": "MeshRenderer"}]};a shape with bones needs a SkinnedMeshRenderer
scenes/a.json;{"shape": ["like Hut/Rock.prefab"]};line 1: "like Hut/Rock.prefab": only assets can be like each other
assets/palette.json;red;line 2: no JSON
scenes/a.json;{"shape": ["lathe 1 1 1 0 red"]};line 1: "lathe 1 1 1 0 red": a lathe starts from below
scenes/a.json;{"shape": ["lathe -1 0 -1 -1 red"]};line 1: "lathe -1 0 -1 -1 red": a radius is less than 0
scenes/a.json;{"shape": ["cone 1 1 1 -1 red"]};line 1: "cone 1 1 1 -1 red": a top has no negative width
scenes/a.json;{"shape": ["at 1 0 0"]};line 1: "at 1 0 0": a line needs a solid or a bone
scenes/a.json;{"name": "hip", "shape": ["hip ball 1 1 1 red"]};line 1: "hip" is the name of an object, and of a bone, too
scenes/a.json;{"children": [\n{"tag": "a", "tag": "b"}]};line 2: "tag":"b": it is there twice
scenes/a.json;{"name": "a",\n"layer": 2\n"active": true};line 3: no JSON
scenes/a.json;{"children": [\n{"nmae": "a"}]};line 2: "nmae":"a": it is no member of an object
scenes/a.json;{"placement": {"postion": [0, 0, 0]}};line 1: "postion":[0,0,0]: it is no member of a placement
scenes/a.json;{"placement": {"position": [0, 0, 0]}, "children": [\n{"placement": {"position": [0, 0]}}]};line 2: "position":[0,0]: it takes 3 values
scenes/a.json;{"placement": {"position": [0, 0, "1"]}};line 1: "position":[0,0,"1"]: it must be a number
scenes/a.json;{"components": [{"type": "Camera", "fields": {"owner": ""}}]};line 1: "owner":"": it is no saved field of Camera
scenes/a.json;{"components": [{"type": "Driver"}, {"type": "Animatr"}]};line 1: "type":"Animatr": is it Animator?
scenes/a.json;{"components": [{"type": "Cmaera"}]};line 1: "type":"Cmaera": is it Camera?
scenes/a.json;{"components": [{"type": "ImageWrapper", "fields": {"colour": "red"}}]};line 1: "colour":"red": it is no saved field of Image
scenes/a.json;{"components": [{"type": "MeshRenderer", "fields": {"sharedMaterials": [{"shader": "Glwo"}]}}]};line 1: "shader":"Glwo": it is not built in
assets/notes.md;;notes.md is no kind of asset
assets/Hut/New.prefab.json;{"children": [{"components": [{"type": "Animator", "fields": {"controller": "Door"}}]}]};line 1: "Door" is no asset
assets/Hut/New.prefab.json;{"components": [{"type": "MeshRenderer", "fields": {"mesh": "Hut/Rock.prefab/Top/Mos"}}]};line 1: "Hut/Rock.prefab/Top/Mos" is no template
assets/Hut/New.prefab.json;{"components": [{"type": "SkinnedMeshRenderer", "fields": {"mesh": "Hut/Rock.prefab/Top"}}]};line 1: "Hut/Rock.prefab/Top" is no skinned shape
assets/Hut/New.prefab.json;{"components": [{"type": "MeshRenderer", "fields": {"mesh": "Hut/Rocks.prefab"}}]};line 1: "Hut/Rocks.prefab" is no shape
assets/Hut/New.prefab.json;{"shape": ["like Hut/New.prefab"]};line 1: "like Hut/New.prefab": a shape can't be like itself
assets/Hut/New.prefab.json;{"shape": ["like Hut/Cat.prefab", "on tial box 1 1 1 red"]};line 1: "on tial box 1 1 1 red": there is no bone "tial"
assets/Hut/New.prefab.json;{"shape": ["like Hut/Doll.prefab/belt"]};line 1: "like Hut/Doll.prefab/belt": "on hip ball 1 1 1 red": there is no bone
assets/Hut/New.prefab.json;{"like": "Hut/Wall.mat"};line 1: "Hut/Wall.mat" is no template
patches/1.2/assets/Hut/Rock.prefab.json;{"shape": ["ball 1 1 1 pink"]};line 1: "ball 1 1 1 pink": "pink" is neither
assets/Hut/New.prefab.json;{"children": [{"like": "Hut/New.prefab"}]};line 1: "Hut/New.prefab" can't be like itself
assets/Hut/New.prefab.json;{"like": "Hut/Cat.prefab"};line 1: "Hut/Cat.prefab" has bones: let the client load it
assets/Hut/New.prefab.json;{"like": "Hut/Rocks.prefab"};"Hut/Rocks.prefab/Top": that shape needs a name of its own
assets/Hut/New.anim.json;{"turn": {"tail": [5], "paw_right": [5], "Top": [5], "hop": [5]}};line 1: "hop" is nobody's bone
assets/Hut/New.anim.json;{"events": [{"tiem": 1}]};line 1: "tiem":1: it is no member of ClipEvent
assets/Hut/New.anim.json;{"length": "1"};line 1: "length":"1": it must be a number
assets/Hut/New.anim.json;{"turn": {"": [5]}};line 1: "" is nobody's bone
assets/Hut/New.anim.json;{"events": [{"time": 1}]};an event has no function
assets/Hut/New.anim.json;{"turn": {"tail": [[1, 2]]}};line 1: "tail" has keys that don't fit
assets/Hut/New.anim.json;{"length": 0};the clip Hut/New.anim has no length
assets/Hut/New.base.controller.json;{"clips": [{"name": "sit", "move": {"hop": [[0, 1, 0]]}}]};line 1: "hop" is nobody's bone
assets/Hut/New.base.controller.json;{"clips": [{"name": "sit"}], "layers": [{"states": ["sti"]}]};line 1: "sti": there is no clip "sti"
assets/Hut/New.base.controller.json;{"clips": [{"name": "sit"}, {"name": "sit"}]};line 1: "sit" is there twice
assets/Hut/New.controller.json;{"clisp": {}};line 1: "clisp":{}: it is no member of a controller
assets/Hut/New.sprite.json;{"width": 0};a texture cannot be 0 x 1
assets/Hut/New.folder.json;{"Dot": {"width": 4, "height": 2, "drawing": ["disc 4 2 red",\n"disk 4 2 red"]}};line 2: "disk 4 2 red": "disk" is no word of drawings
assets/Hut/New.folder.json;{"Dot": {"width": 4, "height": 2, "drawing": ["line 4 2 red"]}};line 1: "line 4 2 red": "line" does not take 2 numbers
assets/Hut/New.folder.json;{"Dot": {"width": 4, "height": 2, "drawing": ["area 0 0 1 1 2 0 1 red"]}};line 1: "area 0 0 1 1 2 0 1 red": "area" does not take 7 numbers
assets/Hut/New.folder.json;{"Dot": {"width": 4, "height": 2, "drawing": ["box 4 2 disc 2 2 red"]}};line 1: "box 4 2 disc 2 2 red": a line has one figure
assets/Hut/New.folder.json;{"Dot": {"width": 4, "height": 2, "drawing": ["text 9 red"]}};line 1: "text 9 red": "text" needs its word in quotes
assets/Hut/New.folder.json;{"Dot": {"width": 4, "height": 2, "drawing": ["disc 4 2"]}};line 1: "disc 4 2": a line needs a figure, and one colour or two
assets/Hut/New.folder.json;{"Dot": {"width": 4, "height": 2, "border": [2, 0, 3, 0]}};line 1: "border" of Dot leaves the sprite
assets/Hut/New.folder.json;{"Dot": {"width": 4}};line 1: "Dot" needs a width and a height
assets/Hut/New.prefab.json;{"components": [{"type": "Button", "fields": {"transition": {"sprites": {"pressed": "Hut/Signs.folder/Tock"}}}}]};line 1: "Hut/Signs.folder/Tock" is no sprite
assets/Icons/New.folder.json;{"Leaf": {"width": 4, "height": 2}};line 1: "Leaf" is a sprite of Icons/Herbs.prefab, too
assets/Hut/New.prefab.json;{"components": [{"type": "TextWrapper", "fields": {"fontKey": "Arial.ttf"}}]};line 1: "Arial.ttf" is no asset
assets/Hut/New.prefab.json;{"components": [{"type": "TextMeshWrapper", "fields": {"fontKey": "Hut/Rock.prefab"}}]};line 1: "Hut/Rock.prefab" has no TMPAssets
assets/Hut/New.prefab.json;{"components": [{"type": "TextMeshWrapper", "fields": {"fontKey": "Hut/Letters.prefab", "materialKey": "Chalk"}}]};line 1: "Chalk" is no material of Hut/Letters.prefab
assets/Arial.ttf.json;{};a font is named
assets/Hut/New.png.json;{"width": 4, "height": 2, "color": "red", "patches": "red", "grain": 3};a grain of 3 is too fine
assets/Hut/New.png.json;{"widht": 2};line 1: "widht":2: it is no member of a picture
assets/Hut/New.controller.json;{"controller": "Hut/Any.base.controller", "clips": {"shut": "Hut/Creak.anim"}};line 1: "shut" is no clip of Hut/Any.base.controller
assets/Hut/New.mat.json;{"shader": "Matt"};line 1: "Matt" is no shader of the bundle
assets/Hut/New.mat.json;{"shader": "Lit", "_MainTex": "Hut/Rock.prefab"};line 1: "_MainTex": "Hut/Rock.prefab" is no .png
assets/Hut/New.mat.json;{"shader": "Lit", "_Edg": 1};line 1: "_Edg": the shader has no such property
assets/Hut/rock.prefab.json;{};StreamingAssets/made/hut$rock.prefab.u is made twice
patches/1.2/assets/New.controller.json;{"controller": "Hut/Door.controller", "clips": {}};line 1: "Hut/Door.controller" is no .base.controller
manifests/storage.tsv;Hut/New.mat|package;line 6: there is no asset Hut/New.mat
manifests/storage.tsv;Hut/Rock.prefab|package;line 6: Hut/Rock.prefab is no .mat
manifests/packs.tsv;foxes|1|no;line 4: the pack foxes is there twice
manifests/packs.tsv;|1|no;line 4: a pack needs a name
manifests/packs.tsv;owls #2|1|no;line 4: the pack owls #2 can't be fetched by that name
manifests/packs.tsv;owls|1|no;line 4: the pack owls has nothing in it
manifests/packs.tsv;owls|1|maybe;line 4: "maybe" is neither yes nor no
manifests/packed_assets.tsv;Hut/Owl.prefab|foxes|;line 5: there is no asset Hut/Owl.prefab
manifests/packed_assets.tsv;Hut/Doll.prefab|owls|;line 5: there is no pack owls
manifests/packed_assets.tsv;Hut/Fox.prefab|far/north|;line 5: Hut/Fox.prefab is there twice
manifests/packed_assets.tsv;Hut/Doll.prefab|foxes|Hut/Owl.prefab;line 5: there is no asset Hut/Owl.prefab
manifests/packed_assets.tsv;Hut/Doll.prefab|foxes|Hut/Bear.prefab;line 5: Hut/Bear.prefab lies in a pack itself
manifests/packed_assets.tsv;Hut/Doll.prefab|foxes|Hut/Wall.mat;line 5: Hut/Wall.mat is of another kind than Hut/Doll.prefab
manifests/packed_assets.tsv;Hut/Knob.sprite|foxes|;line 5: Hut/Knob.sprite can't lie in foxes, for Hut/Hut.prefab needs it
manifests/packed_assets.tsv;Hut/Fur.mat|foxes|;line 5: Hut/Fur.mat can't lie in foxes, for Hut/Bear.prefab needs it
libraries/libraries.tsv;GenA|;line 4: the library GenA is there twice
libraries/libraries.tsv;@{7}|;libraries/../{ is no plain path
scripts/notes.md;;no step of the builder takes it
tables/Color.xml;<t><r><id_i>1</id_i></r></t>;there is no config table Color
tables/color.xml;<t><r><id_i>1\n</id_i></t>;config table color:
tables/color.xml;<t><r><id_i>1</id_i></r><r><id_i>1</id_i></r></t>;Key 1 already exist
tables/color.xml;<t><r><id_i>1</id_i></r><r/></t>;Empty row in row NO.2
tables/color.xml;<t><r><id_i>1</id_i><r_i>deep\nred</r_i></r></t>;"deep\nred" is no number
tables/color.xml;<t><r><id_i>1</id_i><id_i>2</id_i></r></t>;row 1 has the unknown column id
tables/sound.xml;<t><r><id_i>1</id_i><path_s>a</path_s>,</r></t>;"," stands behind a cell path_s
tables/sound.xml;<t><r><id_i>1</id_i><path_s>a <b>b</b></path_s></r></t>;there is a tag inside the cell
tables/buff.xml;<t><r><id_i>4</id_i><event_effect_1>A(1)</event_effect_1></r></t>;row 4 has the unknown column event_effect
resources/Creak.ogg.json;{"length": 0};a sound needs a length
patches/1.1/resources/box.json;{};no patch changes resources/box.template
patches/notes.txt;;no step of the builder takes it
server/cfg.xml;${md5 /back.pkg};no file /back.pkg is served
server/back.picture;{"width": 8, "height": 8, "sky": "reddish"};line 1: "reddish" is no colour
server/back.picture;{"width": 8, "height": 8, "seed": "one"};line 1: "seed":"one": it must be a number
grids/yard.txt;..;line 4: it has 2 letters, and not 3
grids/yard.txt;.x.;line 4: letter 2 is no kind of ground
grids/field.txt;...;line 1: it must be like "origin 0 0"
grids/field.txt;origin 0 -1;line 1: "-1" is no place from 0 to 65535
action_data/ACTDataEquipmentFX.json;{};there is no action-data file ACTDataEquipmentFX.pbuf
action_data/ACTDataActor.json;{"1": {};line 2: no JSON
action_data/ACTDataActor.json;[];action data is a JSON object
action_data/ACTDataActor.json;{"01": {}};line 1: "01" is no id
action_data/ACTDataActor.json;{"2147483648": {}};line 1: "2147483648" is no id
action_data/ACTDataActor.json;{"1": {}, "1": {}};id 1: it is there twice
action_data/ACTDataActor.json;{"1": null};id 1: null is no object
action_data/ACTDataActor.json;{"1": {"ID": 1, "ID": 2}};id 1, field ID: it is there twice
action_data/ACTDataActor.json;{"1": {"Model": "a"}};id 1, field Model: an ACTDataActor has only ID, ModelName,
action_data/ACTDataActor.json;{"1": {"ID": 1.5}};id 1, field ID: 1.5 is no whole number
action_data/ACTDataActor.json;{"1": {"ID": 2147483648}};id 1, field ID: 2147483648 is out of range
action_data/ACTDataActor.json;{"1": {"RunSpeed": "6"}};id 1, field RunSpeed: "6" is no number
action_data/ACTDataActor.json;{"1": {"RideScale": [1, 1e39]}};id 1, field RideScale[1]: 1e+39 is out of range
action_data/ACTDataActor.json;{"1": {"RideScale": [1e-60]}};id 1, field RideScale[0]: 1e-60 is out of range
action_data/ACTDataActor.json;{"1": {"RideScale": 1}};id 1, field RideScale: 1 is no list
action_data/ACTDataActor.json;{"1": {"ModelName": 1}};id 1, field ModelName: 1 is no text
action_data/ACTDataActor.json;{"1": {"FootTransList": [null]}};id 1, field FootTransList[0]: null is no text
action_data/ACTDataActor.json;{"1": {"PlaySoundType": 1}};id 1, field PlaySoundType: 1 is none of Order, Random
action_data/ACTDataActor.json;{"1": {}, "-2": {"bornSound": {"Volume": 0}}};id -2, field bornSound.Volume: 0 would read back as 1
action_data/ACTDataEquipment.json;{"1": {"EquipType": "weapon"}};id 1, field EquipType: "weapon" is none of Cloth,
action_data/ACTDataVisualFX.json;{"1": {"LocationReal": [0, 1, 0]}};id 1, field LocationReal: [0,1,0] is no object
action_data/ACTDataVisualFX.json;{"1": {"IsLoop": 1}};id 1, field IsLoop: 1 is neither true nor false
action_data/ACTDataVisualFX.json;{"1": {"IsLoop": false}};id 1, field IsLoop: false would read back as true
action_data/ACTDataVisualFX.json;{"1": {"SkinSlot": null}};id 1, field SkinSlot: null would read back as "body"
action_data/ACTDataSkill.json;{"1": {"VisualFXList": [{"PlayDelay": 1}]}};id 1, field VisualFXList[0].PlayDelay: an ACTEventVisualFX has only
action_data/ACTDataSkill.json;{"1": {"CameraAnimationList": [{"Delay": 0.5}]}};id 1, field CameraAnimationList[0].Delay: 0.5 would read back as 0
action_data/ACTDataSkill.json;{"1": {"BulletVisualFXList": [{}, {"BulletList": [{"Speed": 0}]}]}};id 1, field BulletVisualFXList[1].BulletList[0].Speed: 0 would
tables/sound.xml;<t><r><id_i>3</id_i><path_s>Ford.txt</path_s></r></t>;row 3: there is no asset Ford.txt
tables/sound.xml;<t><r><id_i>3</id_i><path_s>Hut/Creak.ogx</path_s></r></t>;row 3: there is no asset Hut/Creak.ogx
patches/1.2/tables/sound.xml;<t><r><id_i>3</id_i><path_s>Ford.txt</path_s></r><r><id_i>4</id_i><path_s>Fort.txt</path_s></r></t>;row 4: there is no asset Fort.txt
action_data/ACTDataActor.json;{"1": {"MaterialsList": [{"MaterialList": [{"MaterialPath": "Assets/Resources/@{1}.mat"}]}]}};id 1: there is no asset one.mat
END

echo '{"width": 65536, "height": 9}' >sources/shipped/LoadingBg.picture
refuses shipped/LoadingBg.picture "a picture needs a width"

sed -i 1d sources/texts/text-table-rules.tsv
refuses texts/text-table-rules.tsv "line 1: the heading"
rm sources/texts/text-table-rules.tsv
refuses texts/text-table-rules.tsv "it is missing"
